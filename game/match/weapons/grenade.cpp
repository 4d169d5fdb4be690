#include "game/match/weapons/grenade.h"

#include "engine/input/mouse.h"
#include "engine/physics/physics.h"
#include "game/common/scenes/util.h"
#include "game/match/characters/character.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/person_model.h"
#include "game/match/characters/player_camera.h"
#include "game/match/characters/player_move.h"
#include "game/match/controls/input_manager.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/inventory.h"
#include "game/match/weapons/player_animator.h"
#include "messages/match_rules.h"

COMPONENT(Grenade, Weapon)

namespace {
constexpr float pinPulledAt = .5f;                              // progress of the pull animation
constexpr float releasedAt = .2f, putAwayAt = .5f, endsAt = 1;  // progress of the throw animation
constexpr float speed = 17, monkeySpeed = 25.5f, upwards = .28f, ahead = .5f;

// In front of the eyes, but not behind a wall that is closer.
glm::vec3 StartOf(const PlayerCamera::AimRay& aim) {
  constexpr float radius = .1f;
  constexpr uint32_t solids = PersonModel::ObjectLayer | MaskOf({Layer::Edge});
  const auto wall = Physics::Raycast(aim.origin, aim.direction, ahead + radius, solids);
  return aim.origin + aim.direction * (wall ? std::max(0.f, glm::distance(aim.origin, wall->point) - radius) : ahead);
}
}  // namespace

void Grenade::OnAwake() {
  Weapon::OnAwake();
  model = object().Find("Shape");
}
void Grenade::OnInit() {
  Weapon::OnInit();
  isPulled = isReady = isReleased = false;
  Show(model);
}
void Grenade::Init(Character& owner) {
  Weapon::Init(owner);
  _Data.Magazine = _Data.MaxBullet = MatchRules::maxGrenades;
  InitBullet();
  PoolingManager::Pooling.Prepare(OriginName);  // prepares the projectile
}
// Grenades with a price have to be bought first.
void Grenade::SetEventType(EventGrenade::Type type) {
  EventGrenadeType = type;
  if (type != EventGrenade::Type::Grenade) _Data.Magazine = _Data.MaxBullet = 0;
  InitBullet();
}
float Grenade::EventCooltime() const { return float(std::max(0., nextThrowAt - Time::now)); }

void Grenade::Input() {
  if (InputBlock::Fire) return;
  if (!isPulled) {
    if (IsReady() && InputManager::GetKeyDown(KeyEvent::Fire)) Pull();
    return;
  }
  // While a panel has the mouse, nobody knows whether the key is still held.
  const bool isUnknown = Util::IsPC() && !Mouse::IsLocked();
  // From now on, another weapon has to wait for the throw.
  if (!isUnknown && !InputManager::GetKey(KeyEvent::Fire)) isReleased = InputBlock::Change = true;
  if (isReleased && isReady) Throw();
}

void Grenade::Pull() {
  if (EventCooltime() > 0) return;
  PutAwayIfEmpty();
  if (CurrentMagazine <= 0) return;
  isPulled = true;
  isReleased = false;
  InGameSend::Animation(AnimationType::Fire, WeaponType);
  Animate(AnimationType::Fire);
  Owner->AnimatorManager->When(AnimationType::Fire, {pinPulledAt, [this] { isReady = true; }});
}
void Grenade::Throw() {
  isReady = false;
  InputBlock::Change = InputBlock::Fire = true;
  InGameSend::Animation(AnimationType::Fire2, WeaponType);
  Animate(AnimationType::Fire2);
  CallOut();
  const PlayerAnimator::Moment end = {endsAt, [this] {
                                        InputBlock::Fire = InputBlock::Change = false;
                                        Show(model);
                                        isPulled = false;
                                      }};
  Owner->AnimatorManager->When(AnimationType::Fire2, {releasedAt, [this] { Release(); }},
                               {putAwayAt, [this] { PutAwayIfEmpty(); }}, end);
}
void Grenade::Release() {
  if (Owner->Status.IsDeath()) return;
  Hide(model);
  if (!Util::IsTraining() && !Util::IsEventMode()) --CurrentMagazine;
  ReportRounds();
  if (Util::IsEventMode()) nextThrowAt = Time::now + EventGrenade::InfoOf(EventGrenadeType).CoolTime;
  const PlayerCamera::AimRay aim = Owner->_PlayerCamera->GetRay();
  const bool isMonkey = Util::IsEventMode() && EventGrenadeType == EventGrenade::Type::CrazyMoneky;
  const float ownSpeed = Owner->Move && Owner->Move->IsFront() ? Owner->Status.Current.MoveSpeed : 1;
  const glm::vec3 velocity = (aim.direction + glm::vec3(0, upwards, 0)) * ((isMonkey ? monkeySpeed : speed) + ownSpeed);
  InGameSend::ThrowGrenade(StartOf(aim), velocity, OriginName, _Data.Damage, KindOf());
}
void Grenade::PutAwayIfEmpty() const {
  if (CurrentMagazine > 0) return;
  Hide(model);
  InputBlock::Change = false;
  if (!Owner->Inven->IsChangeRequested()) Owner->Inven->Request(Inventory::Main);
}
GrenadeType Grenade::KindOf() const {
  constexpr GrenadeType kinds[] = {GrenadeType::Bomb, GrenadeType::Smoke, GrenadeType::Flash};
  const int slot = Owner->Inven->SlotOf(*this) - Inventory::Throw1;
  return slot >= 0 ? kinds[slot] : GrenadeType::None;
}

void Grenade::ReceiveEvent(AnimationType type, ThirdType) {
  if (type != AnimationType::Fire2) return;
  CallOut();
  Owner->AnimatorManager->When(type, {releasedAt, [this] { Hide(model); }}, {endsAt, [this] { Show(model); }});
}
// Heard only by teammates.
void Grenade::CallOut() const {
  const Ref<Character> player = Character::MyPlayer;
  if (!player || player->isObserver || Util::IsEventMode() || player->GetTeamFlag() != Owner->GetTeamFlag()) return;
  if (player->GetTeamFlag() == eTEAMFLAG::INDIVIDUAL && !Owner->IsMine) return;
  const bool woman = Owner->_Gender == Character::Gender::Woman;
  Effect::Create("Sound2D", woman ? "fireinthehole_tai_woman" : "fireinthehole_tai_man", nullptr, 0,
                 Effect::SoundType::Radio);
}
