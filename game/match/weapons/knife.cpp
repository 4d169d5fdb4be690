/*
 * Runs a knife swing as a series of moments in its animation. For the own player, Fire blocks
 * further swings and weapon changes, and Cut sends the hit test once the blade is well under way.
 * For other players, ReceiveEvent replays only the strike, sound and trail, because the hits are
 * sent by the one who swings.
 */
#include "game/match/weapons/knife.h"

#include "game/common/data/game_optione.h"
#include "game/match/characters/character.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/controls/input_manager.h"
#include "game/match/weapons/player_animator.h"
#include "game/match/weapons/shots.h"
#include "messages/match_rules.h"

COMPONENT(Knife, Weapon)

namespace {
constexpr float cutAt = .1f, trailEndsAt = .3f, endsAt = 1;  // progress of the swing animation
constexpr float earshot = 20;                                // metres
}  // namespace

void Knife::OnAwake() {
  Weapon::OnAwake();
  trail = object().Find("TrailEffect");
}
void Knife::OnInit() {
  Weapon::OnInit();
  // Setting another animation discards the pending moments, so traces of an unfinished swing are
  // cleared here.
  isSwinging = false;
  strike = 0;
  Hide(trail);
}
void Knife::Init(Character& owner) {
  Weapon::Init(owner);
  CurrentMagazine = 1;
  reach = MatchRules::meleeRange * (_Data.Base == "M10" ? .5f : 1);
}
void Knife::Input() {
  // In mode 0, a held key starts the next swing as soon as the last one ends; otherwise each swing
  // needs a release of the key.
  const bool whileHeld = Game_Optione::MeleeModeValue == 0;
  const bool wanted = whileHeld ? InputManager::GetKey(KeyEvent::Fire) : InputManager::GetKeyUp(KeyEvent::Fire);
  if (IsReady() && !InputBlock::Fire && wanted) Fire();
}

void Knife::Fire() {
  if (isSwinging) return;
  isSwinging = InputBlock::Change = true;
  NextStrike();
  Animate(AnimationType::Fire);
  InGameSend::Animation(AnimationType::Fire, WeaponType);
  // The moments must be in ascending order, since the animator runs them one after another. If the
  // animation is left early, it runs those that remain, which also lifts the blocks.
  Owner->AnimatorManager->When(AnimationType::Fire, {cutAt, [this] { Cut(); }}, {trailEndsAt, [this] { Hide(trail); }},
                               {endsAt, [this] {
                                  isSwinging = false;
                                  InputBlock::Change = false;
                                }});
}
// Alternates between two strikes, which do the same damage.
void Knife::NextStrike() {
  Owner->AnimatorManager->SetFloat("Strike", float(strike));
  strike = 1 - strike;
}
void Knife::Swish() {
  Show(trail);
  const Ref<Effect> swing = Effect::Create("Sound3D", _Data.SoundAttack, &object());
  if (swing) swing->SetDistance(earshot);
}
void Knife::Cut() {
  Swish();
  const PlayerCamera::AimRay ahead = Owner->_PlayerCamera->GetRay();
  // A single ray along the view, passed as a list of one, limited to the knife's reach.
  Shots::Send(*this, {&ahead, 1}, reach);
}
void Knife::ReceiveEvent(AnimationType type, ThirdType) {
  if (type != AnimationType::Fire) return;
  NextStrike();
  Owner->AnimatorManager->When(type, {cutAt, [this] { Swish(); }}, {trailEndsAt, [this] { Hide(trail); }});
}
