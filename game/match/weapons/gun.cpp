#include "game/match/weapons/gun.h"

#include "game/match/bodies/character.h"
#include "game/match/bodies/in_game_send.h"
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
constexpr float reloadHeard = 20;  // metres
}  // namespace

void Gun::OnAwake() {
  Weapon::OnAwake();
  barrel = BarrelOf(object());
  magazine = object().Find("Magazine");
  KeepPace();
}
// Fits half of the shot animation, or with a bolt action all of it, to the rate of fire in the table.
void Gun::KeepPace() const {
  constexpr float halfAShot = .25f, shotAndBolt = 1.45f;  // seconds at speed 1
  const Ref<Animator> hands = object().Get<Animator>();
  const auto data = hands ? GetData(OriginName) : std::nullopt;
  if (data)
    hands->Set("FireSpeed", float(data->FireDelay) / 60 * (WeaponType == Kind::Boltaction ? shotAndBolt : halfAShot));
}
void Gun::OnInit() {
  Weapon::OnInit();
  ShowMagazine(true);
}
void Gun::Init(Character& owner) {
  Weapon::Init(owner);
  RecoilData = Recoil::Data::Read(_Data.Recoil);
  if (IsMine()) Light(barrel);
}
void Gun::Light(Barrel& of) const {
  if (of.muzzle && !isWaterGun) of.flame = Flame::At(*of.muzzle);
  if (of.flame) of.flame->object().SetLayer(int(Layer::FirstPerson), true);
}
void Gun::Input() {
  LoadIfWanted();
  if (IsReady() && !InputBlock::Fire && InputManager::GetKey(KeyEvent::Fire)) Fire();
}

// ---- the player's own shots

void Gun::Fire() {
  if (!HasRound()) return;
  Blast(Shoot());
  Animate(AnimationType::Fire);
  Owner->AnimatorManager->When(AnimationType::Fire, {triggerFreeAt, [this] {
                                                       readyAt = std::min(readyAt, Time::now);
                                                       FreeTheHands();
                                                     }});
}
bool Gun::HasRound() {
  if (CurrentMagazine > 0) return true;
  WantLoaded();
  if (ExtraBullet <= 0 && InputManager::GetKeyDown(KeyEvent::Fire)) Effect::Create("Sound3D", "empty", &object());
  return false;
}
const std::vector<ShotHit>& Gun::Shoot() {
  Cool(_Data.FireDelay > 0 ? 60.f / float(_Data.FireDelay) : 2);
  EndSounds();
  --CurrentMagazine;
  const std::vector<ShotHit>& hits = Shots::Send(*this, Aim(), MatchRules::gunReach);
  TellRounds();
  const float kick = Owner->_PlayerCamera->recoil.Fire(_Data.FireDelay);
  if (const Ref<Hands> hands = object().GetAbove<Hands>()) hands->Kick(kick);
  InputBlock::Reload = InputBlock::Change = true;
  return hits;
}
const std::vector<PlayerCamera::Line>& Gun::Aim() const {
  static std::vector<PlayerCamera::Line> all;
  const PlayerCamera& eyes = *Owner->_PlayerCamera;
  const glm::vec3 right = eyes.object().Right(), up = eyes.object().Up();
  PlayerCamera::Line aim = eyes.GetRay();
  const glm::vec2 impact = eyes.recoil.GetImpact();
  aim.along += right * impact.x + up * impact.y;
  all.assign(PelletsOf(_Data._Group), aim);
  if (all.size() == 1) return all;
  for (PlayerCamera::Line& one : all)
    one.along +=
        right * Random::Between(-pelletSpread, pelletSpread) + up * Random::Between(-pelletSpread, pelletSpread);
  return all;
}
void Gun::FreeTheHands() {
  InputBlock::Reload = InputBlock::Change = false;
  if (CurrentMagazine <= 0) WantLoaded();
}

// ---- reloading

void Gun::WantLoaded() {
  constexpr double patience = 1;  // seconds
  wantedUntil = Time::now + patience;
}
bool Gun::WantsLoading() const {
  return Time::now <= wantedUntil && CurrentMagazine < _Data.Magazine && ExtraBullet > 0;
}
// A reload request waits until the last shot frees the hands. It is repeated if the server doesn't reply, but not while
// another weapon is requested: the server would reload that one.
void Gun::LoadIfWanted() {
  constexpr double answersWithin = .4;  // seconds
  if (InputManager::GetKeyDown(KeyEvent::Reload)) WantLoaded();
  if (InputBlock::Reload || Time::now < askAgainAt || Owner->Inven->WantsAnother()) return;
  if (!WantsLoading()) {
    wantedUntil = 0;
    return;
  }
  askAgainAt = Time::now + answersWithin;
  InGameSend::InputKey(KeyEvent::Reload, false);
}
void Gun::ReloadReceive() {
  wantedUntil = askAgainAt = 0;
  if (IsMine()) {
    InputBlock::Fire = InputBlock::Reload = true;
    InputBlock::Change = false;  // a shot fired in the meantime no longer unblocks it
  }
  EndSounds();
  handling = Effect::Create("Sound3D", _Data.SoundReload, &object());
  if (handling) {
    handling->SetDistance(reloadHeard);
    if (const Ref<Animator> hands = object().Get<Animator>()) handling->SetSpeed(hands->Get("ReloadSpeed"));
  }
  reloads = true;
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
  if (!isWaterGun) Muzzle::Trace(*from.muzzle, hits, IsMine());
  if (IsMine() && from.port) Cartridge::Throw(*this, *from.port, from.side);
}
