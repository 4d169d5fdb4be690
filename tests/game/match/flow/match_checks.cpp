#include "match_checks.h"

#include "engine/core/screen.h"
#include "engine/input/touch.h"
#include "engine/render/models/renderer.h"
#include "game/common/data/user_info.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/match/camera/watching.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_camera.h"
#include "game/match/characters/player_move.h"
#include "game/match/controls/input_manager.h"
#include "game/match/flow/ingame.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/hud/respon_ui.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/inventory.h"

using namespace engine;
struct ButtonSettingUI;

namespace {
constexpr double respawnTime = 25;  // seconds; also after a gap in the connection

bool Respawns(const Character& one) { return one.Status.IsAlive() || HasRounds(Util::CurrentGameMode); }
bool IsPanelOpen(const InGameUI& hud) {
  return hud.NeedsMouse() || hud.optionUI->module->IsActive() || hud.optionUI->exitPopup->IsActive() ||
         UIManager::IsOpen<ButtonSettingUI>();
}
}  // namespace

void MatchChecks::Update(const FighterControls::Signals& input) {
  const Ref<Character>& me = Character::MyPlayer;
  if (!Ingame::instance || !InGameUI::instance || !me || me->isObserver || Ingame::instance->end.HasEnded() ||
      LoadSceneManager::instance->isChanging)
    return expectations.clear();
  const InGameUI& hud = *InGameUI::instance;
  CheckPlayer(*me);
  CheckMovement(*me, input);
  CheckHud(*me, hud);
  if (me->Status.IsAlive() && me->Inven->CurrentWeapon && !Util::IsEventMode()) CheckWeapons(*me, hud);
  for (const Ref<Character>& other : PoolingManager::Character.GetList())
    if (!other->isObserver && !other->IsMine) CheckOther(*other);
  CheckScoreBoard(hud);
  CheckMembers();
}
std::string MatchChecks::TakeFailures() { return std::exchange(failures, {}); }

void MatchChecks::Expect(const std::string& what, bool isTrue, double seconds, const std::string& details) {
  Expectation& one = expectations[what];
  const bool isNew = Time::now > one.checkedAt + .1, wasTrue = std::exchange(one.isTrue, isTrue);
  one.checkedAt = Time::now;
  if (isNew || wasTrue) one.falseSince = Time::now;  // not earlier, because a single frame may take 0.1 s
  if (isTrue || one.isReported || Time::now < one.falseSince + seconds) return;
  one.isReported = true;
  failures += fmt::format("{:.2f} s: not true for {} s: {}. {}\n", Time::now, seconds, what, details);
}

void MatchChecks::CheckPlayer(const Character& me) {
  const bool isAlive = me.Status.IsAlive(), canAct = isAlive && InGameSend::ReadyToSend && !InputBlock::All;
  const glm::vec3 at = me.object().Position();
  Expect("living players can act", !isAlive || canAct, 20);
  Expect("the player can fire", !canAct || !InputBlock::Fire, 10);
  Expect("the player can reload", !canAct || !InputBlock::Reload, 10);
  Expect("the player can change the weapon", !canAct || !InputBlock::Change, 10);
  Expect("the player holds a weapon", !canAct || me.Inven->CurrentWeapon, 2.5);
  Expect("the player respawns", Respawns(me), respawnTime);
  Expect("the camera is at the player's eyes", !isAlive || glm::distance(me._PlayerCamera->GetRay().origin, at) < 2.6f,
         .5);
  Expect("the scope is only used with a weapon that has one",
         !me._PlayerCamera->isZoom || (isAlive && me.Inven->CurrentWeapon && me.Inven->CurrentWeapon->HasScope()), 1);
  Expect("living players don't watch others", !isAlive || !Watching::instance || !Watching::instance->target, .5);
}

void MatchChecks::CheckMovement(const Character& me, const FighterControls::Signals& input) {
  const bool isReading = UIManager::IsOpen<TextUI>(),
             canAct = me.Status.IsAlive() && InGameSend::ReadyToSend && !InputBlock::All && !isReading;
  Expect("the player follows the keys or the joystick", !canAct || !input.moves || me.Move->m_InputDir != glm::vec3(0),
         1);
  const bool hasMoved = glm::distance(me.object().Position(), place) > .05f;
  if (hasMoved) place = me.object().Position();
  Expect("the player finds a way on", !canAct || !input.moves || hasMoved, 6,
         fmt::format("at {} {} {}", place.x, place.y, place.z));

  bool isAnythingHeld = Stick::Direction != glm::vec2(0);
  for (int key = 0; key < int(KeyEvent::None); ++key) isAnythingHeld |= InputManager::GetKey(KeyEvent(key));
  Expect("everything is released with the last finger", Util::IsPC() || !Touches::All().empty() || !isAnythingHeld, .1);

  const float newYaw = me._PlayerCamera->Look().y;
  const bool turns = !canAct || me._PlayerCamera->BlockRotate || newYaw != std::exchange(yaw, newYaw);
  dragged = turns ? 0 : dragged + input.dragged;
  Expect("the view follows the finger", dragged < float(Screen::Size().y) / 3, 0);
}

void MatchChecks::CheckHud(const Character& me, const InGameUI& hud) {
  const bool isAlive = me.Status.IsAlive();
  Expect("only an open panel keeps the player from looking around", !me._PlayerCamera->BlockRotate || IsPanelOpen(hud),
         .5);
  Expect("living players don't wait for their respawn", !isAlive || !UIManager::IsOpen<ResponUI>(), .5);
  Expect("the screen is only dark for the dead", !isAlive || !hud.deathFilterUI->IsShown(), .5);
  Expect("the health bar is visible", !isAlive || hud.hpUI->object().IsShown(), .1);
  const float health = float(std::max(0, me.Status.Current.HP)) / 100, shown = hud.hpUI->hpBar->value;
  Expect("the health bar shows the health", std::abs(shown - health) < .011f, 6,
         fmt::format("{} instead of {}", shown, health));
  Expect("messages are closed", !UIManager::IsOpen<TextUI>(), 30);
}

void MatchChecks::CheckWeapons(const Character& me, const InGameUI& hud) {
  const WeaponInfoUI& shown = *hud.weaponInfoUI;
  const Inventory& inventory = *me.Inven;
  for (size_t slot : {Inventory::Main, Inventory::Sub}) {
    const Ref<Weapon>& gun = inventory.Weapons[slot];
    if (!gun) continue;
    const std::string rounds = fmt::format("{} / {}", gun->CurrentMagazine, gun->ExtraBullet);
    Expect(fmt::format("the ammunition of gun {} is shown", slot), shown.BulletCount[slot]->text == rounds, .5,
           shown.BulletCount[slot]->text + " instead of " + rounds);
    Expect(fmt::format("the name of gun {} is shown", slot), shown.WeaponName[slot]->text == gun->OriginName, .5);
  }
  const int slot = inventory.SlotOf(*inventory.CurrentWeapon);
  Expect("the weapon in the player's hands belongs to the set in use", slot >= 0, 1);
  if (slot >= 0 && slot < int(shown.SelectImg.size()))
    Expect("the weapon in the player's hands is marked", shown.SelectImg[size_t(slot)]->IsActive(), 2.5);
  Expect("the set in use is shown", shown.uiWeaponSet->text == std::string(1, char('A' + inventory.CurrentType())), .5);
}

void MatchChecks::CheckOther(const Character& other) {
  const bool isAlive = other.Status.IsAlive();
  bool hasBody = false;
  other.object().Each<ModelRenderer>([&](ModelRenderer& one) { hasBody = hasBody || one.object().IsShown(); });
  Expect(other.Nickname + " is visible", !isAlive || other.Status.IsWatch || hasBody, 1);
  Expect(other.Nickname + " holds a weapon", !isAlive || other.Inven->CurrentWeapon, 3);
  Expect(other.Nickname + " respawns", Respawns(other), respawnTime);
  Expect(other.Nickname + " stands upright if alive",
         !isAlive || !other.Hips || other.Hips->Position().y > other.object().Position().y + .25f, 2);
}

void MatchChecks::CheckScoreBoard(const InGameUI& hud) {
  size_t rows = 0, players = 0;
  for (const Ref<Character>& one : PoolingManager::Character.GetList()) players += !one->isObserver;
  for (const Ref<ScoreItem>& row : hud.scoreUI->rows->scoreItems) {
    if (!row->object().IsActive()) continue;
    ++rows;
    Expect(fmt::format("row {} of the score board has a player", rows), bool(row->user), 1);
    if (!row->user) continue;
    const Character& one = *row->user;
    const GamePlayData& score = one.PlayData;
    Expect(
        "the score board shows the kills and deaths of " + one.Nickname,
        row->uiKill->text == std::to_string(score.KillCount) && row->uiDeath->text == std::to_string(score.DeadCount),
        1,
        fmt::format("{} and {} instead of {} and {}", row->uiKill->text, row->uiDeath->text, score.KillCount,
                    score.DeadCount));
    Expect("the score board shows whether " + one.Nickname + " is dead",
           one.Status.IsWatch || row->deadObj->IsActive() == one.Status.IsDeath(), 1);
  }
  Expect("the score board has a row for each player", rows == players, 1, fmt::format("{} for {}", rows, players));
}

void MatchChecks::CheckMembers() {
  std::map<int, int> characters;
  for (const Ref<Character>& one : PoolingManager::Character.GetList()) {
    Expect(one->Nickname + " has one character", ++characters[one->Id] == 1, 0);
    Expect(one->Nickname + " is a member of the room", bool(UserInfo::Room().Find(one->Id)), 1.5);
  }
}
