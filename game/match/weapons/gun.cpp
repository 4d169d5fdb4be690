#include "game/match/weapons/gun.h"

#include "game/match/characters/character.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/controls/input_manager.h"
#include "game/match/weapons/cartridge.h"
#include "game/match/weapons/hands.h"
#include "game/match/weapons/inventory.h"
#include "game/match/weapons/muzzle.h"
#include "game/match/weapons/player_animator.h"
#include "messages/match_rules.h"

COMPONENT(Gun, Weapon)

namespace {
constexpr float triggerFreeAt = .5f;                       // progress of the shot animation
constexpr float magazineOutAt = .22f, magazineInAt = .6f;  // progress of the reload animation
constexpr float pelletSpread = .05f;
constexpr float reloadDistance = 20;  // metres
}  // namespace

void Gun::OnAwake() {
  Weapon::OnAwake();
  barrel = BarrelOf(object());
  magazine = object().Find("Magazine");
  SetFireSpeed();
}
// Fits half of the shot animation, or with a bolt action all of it, to the rate of fire in the table.
void Gun::SetFireSpeed() const {
  constexpr float halfShot = .25f, shotAndBolt = 1.45f;  // seconds at speed 1
  const Ref<Animator> hands = object().Get<Animator>();
  const auto data = hands ? GetData(OriginName) : std::nullopt;
  if (data)
    hands->Set("FireSpeed", float(data->FireDelay) / 60 * (WeaponType == Kind::Boltaction ? shotAndBolt : halfShot));
}
void Gun::OnInit() {
  Weapon::OnInit();
  ShowMagazine(true);
}
void Gun::Init(Character& owner) {
  Weapon::Init(owner);
  RecoilData = Recoil::Data::Read(_Data.Recoil);
  if (IsMine()) AddFlashes();
}
void Gun::AddFlash(Barrel& of) const {
  if (of.muzzle && !isWaterGun) of.flame = Flame::At(*of.muzzle);
  if (of.flame) of.flame->object().SetLayer(int(Layer::FirstPerson), true);
}
void Gun::Input() {
  ReloadIfRequested();
  if (IsReady() && !InputBlock::Fire && InputManager::GetKey(KeyEvent::Fire)) Fire();
}

// ---- the player's own shots

void Gun::Fire() {
  if (!HasRound()) return;
  Blast(Shoot());
  Animate(AnimationType::Fire);
  Owner->AnimatorManager->When(AnimationType::Fire, {triggerFreeAt, [this] {
                                                       readyAt = std::min(readyAt, Time::now);
                                                       UnblockActions();
                                                     }});
}
bool Gun::HasRound() {
  if (CurrentMagazine > 0) return true;
  RequestReload();
  if (ExtraBullet <= 0 && InputManager::GetKeyDown(KeyEvent::Fire)) Effect::Create("Sound3D", "empty", &object());
  return false;
}
const std::vector<ShotHit>& Gun::Shoot() {
  StartCooldown(_Data.FireDelay > 0 ? 60.f / float(_Data.FireDelay) : 2);
  EndSounds();
  --CurrentMagazine;
  const std::vector<ShotHit>& hits = Shots::Send(*this, Aim(), MatchRules::gunRange);
  ReportRounds();
  const float kick = Owner->_PlayerCamera->recoil.Fire(_Data.FireDelay);
  if (const Ref<Hands> hands = object().GetInAncestors<Hands>()) hands->Kick(kick);
  InputBlock::Reload = InputBlock::Change = true;
  return hits;
}
const std::vector<PlayerCamera::AimRay>& Gun::Aim() const {
  static std::vector<PlayerCamera::AimRay> all;
  const PlayerCamera& eyes = *Owner->_PlayerCamera;
  const glm::vec3 right = eyes.object().Right(), up = eyes.object().Up();
  PlayerCamera::AimRay aim = eyes.GetRay();
  const glm::vec2 impact = eyes.recoil.GetImpact();
  aim.direction += right * impact.x + up * impact.y;
  all.assign(PelletsOf(_Data._Group), aim);
  if (all.size() == 1) return all;
  for (PlayerCamera::AimRay& one : all)
    one.direction +=
        right * Random::Between(-pelletSpread, pelletSpread) + up * Random::Between(-pelletSpread, pelletSpread);
  return all;
}
void Gun::UnblockActions() {
  InputBlock::Reload = InputBlock::Change = false;
  if (CurrentMagazine <= 0) RequestReload();
}

// ---- reloading

void Gun::RequestReload() {
  constexpr double timeout = 1;  // seconds
  reloadRequestedUntil = Time::now + timeout;
}
bool Gun::IsReloadRequested() const {
  return Time::now <= reloadRequestedUntil && CurrentMagazine < _Data.Magazine && ExtraBullet > 0;
}
// A reload request waits until the last shot frees the hands. It is repeated if the server doesn't reply, but not while
// another weapon is requested: the server would reload that one.
void Gun::ReloadIfRequested() {
  constexpr double replyTimeout = .4;  // seconds
  if (InputManager::GetKeyDown(KeyEvent::Reload)) RequestReload();
  if (InputBlock::Reload || Time::now < retryAt || Owner->Inven->IsChangeRequested()) return;
  if (!IsReloadRequested()) {
    reloadRequestedUntil = 0;
    return;
  }
  retryAt = Time::now + replyTimeout;
  InGameSend::InputKey(KeyEvent::Reload, false);
}
void Gun::ReloadReceive() {
  reloadRequestedUntil = retryAt = 0;
  if (IsMine()) {
    InputBlock::Fire = InputBlock::Reload = true;
    InputBlock::Change = false;  // a shot fired in the meantime no longer unblocks it
  }
  EndSounds();
  handlingSound = Effect::Create("Sound3D", _Data.SoundReload, &object(), -SoundDelayReload);
  if (handlingSound) {
    handlingSound->SetDistance(reloadDistance);
    if (const Ref<Animator> hands = object().Get<Animator>()) handlingSound->SetSpeed(hands->Get("ReloadSpeed"));
  }
  isReloading = true;
  Animate(AnimationType::Reload);
  const PlayerAnimator::Moment end = {1, [this] {
                                        if (IsMine()) InputBlock::Fire = InputBlock::Reload = false;
                                        ReloadBullet();
                                      }};
  PlayerAnimator& hands = *Owner->AnimatorManager;
  if (IsMine()) hands.When(AnimationType::Reload, end);
  else
    hands.When(AnimationType::Reload, {magazineOutAt, [this] { ShowMagazine(false); }},
               {magazineInAt, [this] { ShowMagazine(true); }}, end);
}
// In first person, the animated hand removes the magazine.
void Gun::ShowMagazine(bool on) const {
  if (magazine && !IsMine()) magazine->SetLocalScale(glm::vec3(on ? 1 : 0));
}

// ---- effects

void Gun::FireReceive(const std::vector<ShotHit>& hits) {
  ShowMagazine(true);
  Animate(AnimationType::Fire);
  Blast(hits);
}
void Gun::Blast(const Barrel& from, const std::vector<ShotHit>& hits) const {
  if (!from.muzzle) return;
  if (from.flame) from.flame->Flash();
  Muzzle::Flash(*this, *from.muzzle);
  if (!isWaterGun) Muzzle::Trace(*from.muzzle, hits);
  if (IsMine() && from.port) Cartridge::Eject(*this, *from.port, from.side);
}
