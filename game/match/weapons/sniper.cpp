#include "game/match/weapons/sniper.h"

#include "game/common/data/game_optione.h"
#include "game/match/characters/character.h"
#include "game/match/characters/fight_events.h"
#include "game/match/controls/input_manager.h"
#include "game/match/weapons/player_animator.h"

COMPONENT(Sniper, Gun)

namespace {
constexpr float rifleScopeHeight = .6f;  // share of the screen's height that the scope of a rifle covers
constexpr float handsFreeAt = .5f;       // progress of the shot or bolt animation

bool AimsWhileHeld() { return Game_Optione::SniperModeValue != 0; }  // and fires on release
}  // namespace

void Sniper::Input() {
  if (!AimsWhileHeld()) return Gun::Input();
  const bool isHeld = InputManager::GetKey(KeyEvent::Fire), isReleased = InputManager::GetKeyUp(KeyEvent::Fire);
  const bool wasReady = IsReady();  // checked first, since a shot changes it
  if (!IsSniperRifle()) Gun::Input();
  else if (isReleased && wasReady && !InputBlock::Fire) Fire();
  else ReloadIfRequested();
  // The key may have been released while a panel was open. Other scopes stay on until the scope key is pressed.
  if (std::exchange(wasHeld, isHeld) && !isHeld && IsSniperRifle()) Zoom(false);
  else if (isHeld && wasReady) Zoom(true);
}

void Sniper::Fire() {
  if (!HasRound()) return;
  Blast(Shoot());
  if (IsSniperRifle()) {
    if (AimsWhileHeld()) Zoom(false);
    Owner->_PlayerCamera->SniperRecoilStart();
  } else if (IsZoom) {
    FightEvents::scopeKicked();
  }
  Animate(AnimationType::Fire);
  const bool hasBolt = WeaponType == Kind::Boltaction;
  Owner->AnimatorManager->When(hasBolt ? AnimationType::Reload2 : AnimationType::Fire,
                               {handsFreeAt, [this] { UnblockActions(); }});
}
void Sniper::ReloadReceive() {
  Gun::ReloadReceive();
  Zoom(false);
}
void Sniper::OnRemove() {
  Gun::OnRemove();
  Zoom(false);
}

// The muzzle isn't visible through a scope, so only the sound is played.
void Sniper::Blast(const std::vector<ShotHit>& hits) {
  if (!IsZoom) return Gun::Blast(hits);
  const Ref<Effect> shot = Effect::Create("Sound3D", _Data.SoundAttack, barrel.muzzle.get());
  if (shot) shot->SetDistance(60);
}

void Sniper::Zoom(bool on) {
  if (!IsMine() || on == IsZoom || (on && InputBlock::Fire)) return;
  IsZoom = on;
  PlayerCamera& eyes = *Owner->_PlayerCamera;
  eyes.isZoom = on;
  Show(eyes.Zoom, on);
  if (on) {
    MaterialInvisible();
    eyes.SetZoomFOV(_Data.Zoom, IsSniperRifle() ? 1 : rifleScopeHeight);
  } else if (!Owner->Status.IsDeath()) {
    MaterialOrigin();
  }
  FightEvents::zoomed(*this);
}
