#include "game/match/missions/blasting_mission.h"

#include "game/common/data/language.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_camera.h"
#include "game/match/controls/input_manager.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/texts.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/weapons/projectile_grenade.h"
#include "messages/match_rules.h"

BlastingMission::BlastingMission(Ingame& m) : match(m) {
  for (int i : {0, 1}) areas[i] = MissionItem::Find(MissionItem::Type::Bomb, i + 1);
}

void BlastingMission::RoundStart() {
  StopClock();
  StopWorking();
  bomb = BombState::None;
  isMine = false;
  replyUntil = 0;
  for (size_t i = 0; i < std::size(areas); ++i) {
    if (!areas[i]) continue;
    Show(areas[i]);
    Hide(areas[i]->planted);
    SetMark(i, &areas[i]->object(), GoalMark::Sign(GoalMark::PlaceA + i));
  }
}
void BlastingMission::RoundEnd() {
  HideMarks();
  StopClock();
  StopWorking();
  Hide(Panel().BombInstall);
  Hide(Panel().BombRemoval);
}

// ---- the player's actions

void BlastingMission::Update(Character& player) {
  const bool red = IsRed(player);
  const bool isWaiting = bomb == (red ? BombState::None : BombState::Ticking) && Time::now < replyUntil;
  if (isWaiting && Time::now >= repeatAt) SendRequest(player);
  const bool canWork =
      bomb == (red ? BombState::None : BombState::Ticking) && Time::now >= replyUntil && player.Status.IsAlive();
  const MissionItem* area = canWork ? ReachedArea(player) : nullptr;
  Show(Panel().BombInstall, area && red);
  Show(Panel().BombRemoval, area && !red);
  if (area && InputManager::GetKey(KeyEvent::Interaction)) Work(player, *area);
  else StopWorking();
}
const MissionItem* BlastingMission::ReachedArea(const Character& player) const {
  for (const Ref<MissionItem>& area : areas)
    if (area && area->object().IsActive() && area->IsReached(player, 1)) return area;
  return nullptr;
}

void BlastingMission::Work(Character& player, const MissionItem& area) {
  const bool red = IsRed(player);
  if (!hands) hands = player._PlayerCamera->object().GetInDescendants<Hands>();
  if (hands) hands->isBusy = true, hands->hasBomb = red;
  Slider& bar = *(red ? Panel().Red_BlastingMissionBar : Panel().Blue_BlastingMissionBar);
  if (!working) working = Effect::Create("Sound3D", red ? "bombplant" : "bombdefuse", &player.object());
  if (!bar.object().IsActive()) bar.Set(0);
  Show(&bar);
  (red ? Panel().Red_BlastingMissionMessage : Panel().Blue_BlastingMissionMessage)
      ->SetText(GetText(red ? Texts::planting : Texts::defusing));
  bar.Set(bar.value + float(Time::frame));
  if (bar.value >= bar.max) Finish(player, area);
}
void BlastingMission::Finish(Character& player, const MissionItem& area) {
  constexpr double timeout = 2;  // seconds; then the player may try again
  replyUntil = Time::now + timeout;
  requestedArea = area.index;
  SendRequest(player);
  StopWorking();
}
void BlastingMission::SendRequest(const Character& player) {
  repeatAt = Time::now + repeatInterval;
  if (IsRed(player)) InGameSend::MissionObject_Install(player.Id, requestedArea);
  else InGameSend::MissionObject_Dismantling(player.Id);
}
void BlastingMission::StopWorking() {
  Hide(Panel().Red_BlastingMissionBar);
  Hide(Panel().Blue_BlastingMissionBar);
  if (working) working->Remove();
  if (hands) hands->isBusy = hands->hasBomb = false;
}

// ---- received from the servers

void BlastingMission::Planted(uint16_t by, int index) {
  if (bomb != BombState::None) return;  // two players have planted at once
  bomb = BombState::Ticking;
  isMine = Character::MyPlayer && by == Character::MyPlayer->Id;
  for (const Ref<MissionItem>& area : areas) {
    const bool isPlanted = area && area->index == index;
    if (!area || (index != 1 && index != 2)) continue;
    Show(area, isPlanted);
    Show(area->planted, isPlanted);
    SetMark(size_t(area->index - 1), isPlanted ? &area->object() : nullptr, GoalMark::Bomb);
  }
  constexpr double joinSeconds = 8, reconnectSeconds = 3;  // seconds
  const Ref<Character>& me = Character::MyPlayer;
  const bool hasJustJoined = me && me->Status.IsWatch && Time::now < startedAt + joinSeconds;
  if (hasJustJoined || Time::now < match.entry.enteredAt + reconnectSeconds) {
    clock = match.Run(WaitForExplosion());  // already ticking for an unknown time
    return;
  }
  ShowMessage(Texts::planted);
  Effect::Create("Sound2D", "bomb_planted", nullptr, 0, Effect::SoundType::Radio);
  clock = match.Run(CountDown());
}
void BlastingMission::Defused(uint16_t by) {
  if (bomb != BombState::Ticking) return;
  bomb = BombState::Over;
  if (Character::MyPlayer && by == Character::MyPlayer->Id) ++Character::MyPlayer->PlayData.MissionCount;
  ShowMessage(Texts::defused);
  Effect::Create("Sound2D", "bomb_defused", nullptr, 0, Effect::SoundType::Radio);
  StopClock();
}
void BlastingMission::Exploded() {
  ShowMessage(Texts::exploded);
  Explode();
}
// Called by the countdown on this client or by a message, whichever comes first.
void BlastingMission::Explode() {
  if (std::exchange(bomb, BombState::Over) != BombState::Ticking) return;
  if (ticking) ticking->Remove();
  Effect::Create("Sound2D", "boom");
  for (const Ref<MissionItem>& area : areas) {
    if (!area || !area->planted || !area->planted->IsShown()) continue;
    ProjectileGrenade::Bomb(nullptr, area->planted->Position(), "Bomb3", {}, GrenadeType::None);  // only shows it
    Hide(area->planted);
  }
  if (isMine) ++Character::MyPlayer->PlayData.MissionCount;
}

void BlastingMission::ShowMessage(int text) {
  MissionUI::ShowResoultMessage(text);
  Hide(Panel().BombInstall);
  Hide(Panel().BombRemoval);
  StopWorking();
}

// ---- the clock

constexpr int fuseSeconds = MatchRules::secondsToExplode;

// The captain reports the explosion, even without a countdown to show.
Routine BlastingMission::WaitForExplosion() {
  co_await Seconds(fuseSeconds);
  if (InGameUI::instance && match.IsCaptain()) InGameSend::MissionObject_Explosion();
}
Routine BlastingMission::CountDown() {
  Show(Panel().BlastingMissionTimer);
  const double began = Time::now;
  for (int left = fuseSeconds; left >= 0; --left) {
    if (!InGameUI::instance) co_return;  // the player has left
    ShowTime(left);
    if (const char* sound = left == fuseSeconds ? "bombtimer1"
                            : left == 25        ? "bombtimer2"
                            : left == 10        ? "bombtimer3"
                                                : nullptr) {
      if (ticking) ticking->Remove();
      const auto area =
          std::find_if(std::begin(areas), std::end(areas), [](auto& one) { return one && one->object().IsActive(); });
      ticking = Effect::Create("SoundC4", sound, area == std::end(areas) ? nullptr : &(*area)->object());
    }
    co_await Seconds(began + fuseSeconds - left + 1 - Time::now);  // catches up after the device was suspended
  }
  Explode();
  if (match.IsCaptain()) InGameSend::MissionObject_Explosion();
}
void BlastingMission::ShowTime(int seconds) {
  const Colour calm{1, 1, 1}, hurried{1, .92f, .016f}, last{1, 0, 0};
  Panel().T_sec->SetText(fmt::format("{:02}", seconds));
  Panel().BombTimerBg->SetColour(seconds > 25 ? calm : seconds > 10 ? hurried : last);
}
void BlastingMission::StopClock() {
  clock.Stop();
  if (ticking) ticking->Remove();
  Hide(Panel().BlastingMissionTimer);
}
