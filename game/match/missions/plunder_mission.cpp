#include "game/match/missions/plunder_mission.h"

#include "game/match/bodies/character.h"
#include "game/match/bodies/in_game_send.h"
#include "game/match/controls/input_manager.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/texts.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/hud/mission_ui.h"
#include "game/match/pooling/pooling_manager.h"

PlunderMission::PlunderMission(Ingame& m)
    : match(m),
      loot(MissionItem::Find(MissionItem::Type::Plunder, 1)),
      home(MissionItem::Find(MissionItem::Type::Plunder, 2)) {
  if (loot) start = loot->object().Position();
}

void PlunderMission::RoundStart() {
  delivered = false;
  tellAt = 0;
  askedUntil = 0;
  Lay(start);
}

void PlunderMission::RoundEnd() {
  LeadNowhere();
  Hide(Panel().PlunderObjBtn);
}

void PlunderMission::Lay(glm::vec3 at) {
  Lose();
  carrier = 0;
  Hide(home);
  Hide(Panel().PlunderImg);
  LeadNowhere();
  if (!loot) return;
  Lead(0, &loot->object(), GoalMark::Loot);
  loot->object().SetPosition(at);
  if (Ref<RigidBody> body = loot->object().Get<RigidBody>()) body->velocity = {};
  Show(loot);
}
void PlunderMission::Lose() {
  following.Stop();
  if (mark) mark->Remove();
}

// ---- the player's actions

void PlunderMission::Update(Character& player) {
  constexpr double patience = 2;
  const bool canTake = IsRed(player) && !carrier && Time::now >= askedUntil && loot && player.Status.IsAlive() &&
                       loot->IsReached(player, 2);
  Show(Panel().PlunderObjBtn, canTake);
  if (canTake && InputManager::GetKeyDown(KeyEvent::Interaction)) {
    askedUntil = Time::now + patience;
    InGameSend::Tell(AllAroundReq{AllAround::PlunderDataRun{true, player.Id}});
  }
  if (!delivered && IsCarriedBy(player) && home && home->IsReached(player, 1)) {
    delivered = true;
    ++player.PlayData.MissionCount;
    TellDelivery();
  }
  if (tellAt > 0 && Time::now >= tellAt) TellDelivery();
}
void PlunderMission::TellDelivery() {
  tellAt = Time::now + untilAgain;
  InGameSend::Tell(AllAroundReq{AllAround::PlunderDataResult{true}});
}
void PlunderMission::PlayerDied(Character& player) {
  if (IsCarriedBy(player) && !delivered)
    InGameSend::Tell(AllAroundReq{AllAround::PlunderDataRun{false, 0, player.object().Position()}});
}

// ---- received from the servers

void PlunderMission::Taken(uint16_t by) {
  const Ref<Character> body = Character::Find(by);
  if (!body || carrier == by) return;
  Lose();
  carrier = by;
  Hide(loot);
  Show(home);
  Show(Panel().PlunderImg, body->IsMine);
  if (home) Lead(0, &home->object(), GoalMark::Home);
  if (AmRed() && !body->IsMine) Lead(1, &body->object(), GoalMark::Loot);  // blue has to find the carrier
  mark = PoolingManager::Pooling.Create("PlunderObj");
  following = match.Run(FollowCarrier(body));
  MissionUI::ShowResoultMessage(AmRed() ? Texts::weHaveLoot : Texts::redHasLoot);
}
Routine PlunderMission::FollowCarrier(Ref<Character> body) {
  glm::vec3 at = body->object().Position();
  for (; body; co_await NextFrame()) {
    at = body->object().Position();
    if (mark) mark->object().SetPosition(at);
  }
  following = {};  // this routine; it must not be stopped below
  if (!InGameUI::instance) co_return;
  Dropped(at);  // the carrier has left the match
}
void PlunderMission::Dropped(glm::vec3 at) {
  constexpr glm::vec3 aboveTheGround{0, .3f, 0};
  constexpr float rolled = 2;
  if (!carrier && loot && glm::distance(loot->object().Position(), at) < rolled) return;  // repeated message
  Lay(at + aboveTheGround);
  MissionUI::ShowResoultMessage(Texts::lootDropped);
}
void PlunderMission::Delivered(bool result) {
  tellAt = 0;
  if (result) MissionUI::ShowResoultMessage(AmRed() ? Texts::weBroughtLoot : Texts::redBroughtLoot);
}
