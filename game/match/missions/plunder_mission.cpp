#include "game/match/missions/plunder_mission.h"

#include "engine/physics/physics.h"
#include "game/match/characters/character.h"
#include "game/match/characters/in_game_send.h"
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
  repeatAt = 0;
  replyUntil = 0;
  PlaceLoot(start);
}

void PlunderMission::RoundEnd() {
  HideMarks();
  Hide(Panel().PlunderObjBtn);
}

void PlunderMission::PlaceLoot(glm::vec3 at) {
  RemoveMark();
  carrier = 0;
  Hide(home);
  Hide(Panel().PlunderImg);
  HideMarks();
  if (!loot) return;
  SetMark(0, &loot->object(), GoalMark::Loot);
  loot->object().SetPosition(at);
  if (Ref<RigidBody> body = loot->object().Get<RigidBody>()) body->velocity = {};
  Show(loot);
}
void PlunderMission::RemoveMark() {
  following.Stop();
  if (mark) mark->Remove();
}

// ---- the player's actions

void PlunderMission::Update(Character& player) {
  constexpr double timeout = 2;
  const bool isReached = IsRed(player) && !carrier && loot && player.Status.IsAlive() && loot->IsReached(player, 2);
  const bool canTake = isReached && Time::now >= replyUntil;
  Show(Panel().PlunderObjBtn, canTake);
  if (canTake && InputManager::GetKeyDown(KeyEvent::Interaction)) {
    replyUntil = Time::now + timeout;
    requestAt = Time::now;
  }
  if (isReached && Time::now < replyUntil && Time::now >= requestAt) {
    requestAt = Time::now + repeatInterval;
    InGameSend::Send(AllAroundReq{AllAround::PlunderDataRun{true, player.Id}});
  }
  if (!delivered && IsCarriedBy(player) && home && home->IsReached(player, 1)) {
    delivered = true;
    ++player.PlayData.MissionCount;
    ReportDelivery();
  }
  if (repeatAt > 0 && Time::now >= repeatAt) ReportDelivery();
}
void PlunderMission::ReportDelivery() {
  repeatAt = Time::now + repeatInterval;
  InGameSend::Send(AllAroundReq{AllAround::PlunderDataResult{true}});
}
void PlunderMission::PlayerDied(Character& player) {
  if (IsCarriedBy(player) && !delivered)
    InGameSend::Send(AllAroundReq{AllAround::PlunderDataRun{false, 0, player.object().Position()}});
}

// ---- received from the servers

void PlunderMission::Taken(uint16_t by) {
  const Ref<Character> body = Character::Find(by);
  if (!body || carrier == by) return;
  RemoveMark();
  carrier = by;
  replyUntil = 0;
  Hide(loot);
  Show(home);
  Show(Panel().PlunderImg, body->IsMine);
  if (home) SetMark(0, &home->object(), GoalMark::Home);
  const Ref<Character>& me = Character::MyPlayer;
  const bool seesCarrier = AmRed() || (me && me->isObserver);  // blue has to find the carrier
  if (seesCarrier && !body->IsMine) SetMark(1, &body->object(), GoalMark::Loot);
  mark = PoolingManager::Pooling.Create("PlunderObj");
  following = match.Run(FollowCarrier(body));
  MissionUI::ShowResoultMessage(AmRed() ? Texts::weHaveLoot : Texts::redHasLoot);
  if (body->IsMine && body->Status.IsDeath()) PlayerDied(*body);  // before the reply arrived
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
// The carrier may have been jumping.
static glm::vec3 GroundBelow(glm::vec3 at) {
  constexpr float startHeight = .5f, maxDistance = 20;
  const auto ground =
      Physics::Raycast(at + glm::vec3(0, startHeight, 0), {0, -1, 0}, maxDistance, PersonModel::ObjectLayer);
  return ground ? ground->point : at;
}
void PlunderMission::Dropped(glm::vec3 at) {
  constexpr glm::vec3 aboveTheGround{0, .3f, 0};
  constexpr float maxRoll = 2;
  at = GroundBelow(at) + aboveTheGround;
  if (!carrier && loot && glm::distance(loot->object().Position(), at) < maxRoll) return;  // repeated message
  PlaceLoot(at);
  MissionUI::ShowResoultMessage(Texts::lootDropped);
}
void PlunderMission::Delivered(bool result) {
  repeatAt = 0;
  if (result) MissionUI::ShowResoultMessage(AmRed() ? Texts::weBroughtLoot : Texts::redBroughtLoot);
}
