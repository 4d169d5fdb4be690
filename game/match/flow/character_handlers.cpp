// Messages of the match server about characters: movement, weapons and damage.
#include <algorithm>

#include "game/common/data/user_info.h"
#include "game/common/network/handlers.h"
#include "game/common/scenes/util.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_move.h"
#include "game/match/flow/in_game_receive.h"
#include "game/match/weapons/inventory.h"
#include "game/match/weapons/player_animator.h"
#include "game/match/weapons/projectile_grenade.h"

namespace {

Ref<Character> FindOther(uint16_t id) {
  const Ref<Character> body = Character::Find(id);
  return body && !body->IsMine ? body : nullptr;
}

// ---- movement

void OnMove(const MoveAck& move) {
  const Ref<Character> body = Character::Find(move.user);
  if (!body || !body->Move) return;
  if (body->IsMine) return body->Move->OwnTick(move.position);
  body->PlayData.IsBackground = false;
  if (!body->isObserver) body->Move->AimAngle = Util::AngleCheck(move.aimAngle);
  body->Move->OtherTick(move.position, {0, move.yaw, 0}, {move.directionX, 0, move.directionZ});
}
void OnSitWalk(const SitWalkAck& state) {
  if (const Ref<Character> body = Character::Find(state.user)) body->ReceiveSetSitWalk(state.sit, state.walk);
}
void OnInput(const InputAck& input) {
  const Ref<Character> body = Character::Find(input.user);
  if (!body || !input.down || (body->IsMine && body->isObserver)) return;
  const Ref<Inventory>& inventory = body->Inven;
  const bool isWeapon = input.key >= KeyEvent::Weapon1 && input.key <= KeyEvent::Weapon6;
  if (body->IsMine && input.exceptMine) {
    if (isWeapon) inventory->ReceiveRepeated(input.key);
    return;
  }
  if (inventory && isWeapon) inventory->Receive(input.key);
  if (inventory && input.key == KeyEvent::Reload && inventory->CurrentWeapon)
    inventory->CurrentWeapon->ReloadReceiveTry();
  if (input.key == KeyEvent::Jump && !body->IsMine && body->Move) body->Move->Jump();
}

// A swing or a throw. The player's own client may be ahead: the weapon is in the hands there, but not yet here.
void OnAnimation(const AnimationAck& message) {
  const Ref<Character> body = FindOther(message.user);
  if (!body || !body->AnimatorManager || !body->Inven) return;
  Inventory& inventory = *body->Inven;
  const auto isMeant = [&](const Ref<Weapon>& one) { return one && one->WeaponType == message.pose; };
  const bool isPullingPin = message.animation == AnimationType::Fire && message.pose == ThirdType::Grenade;
  if (isPullingPin && !isMeant(inventory.NextWeapon())) {  // the message about the change was lost
    const auto grenade = std::find_if(inventory.Weapons.begin(), inventory.Weapons.end(), isMeant);
    if (grenade != inventory.Weapons.end()) inventory.ChangeWeapon((*grenade)->OriginName);
  }
  if (isMeant(inventory.NextWeapon())) inventory.FinishChange();
  if (inventory.IsChanging()) return;  // to another weapon by now
  body->AnimatorManager->Set(message.animation, message.pose);
  if (inventory.CurrentWeapon) inventory.CurrentWeapon->ReceiveEvent(message.animation, message.pose);
}

// ---- damage

void OnFire(const FireAck& shot) {
  const Ref<Character> shooter = Character::Find(shot.user);
  Inventory* inventory = shooter ? shooter->Inven.get() : nullptr;
  const Ref<Weapon> next = inventory && !shooter->IsMine ? inventory->NextWeapon() : nullptr;
  if (next && next->OriginName == shot.weapon) inventory->FinishChange();
  const Ref<Weapon> held = inventory ? inventory->CurrentWeapon : nullptr;
  if (held && (shooter->IsMine || held->OriginName == shot.weapon)) return held->FireReceiveTry(shot.hits, shot.weapon);
  // The shooter has changed weapons, but that isn't visible here yet. The damage counts all the same.
  for (const ShotHit& hit : shot.hits)
    if (const Ref<Character> victim = Character::Find(hit.victim)) victim->NormalDamage(hit.healthLeft, {}, shooter);
  if (held && !held->IsBeingPutAway() && !inventory->ChangeWeapon(shot.weapon))
    inventory->PickUp(shot.weapon);  // from a dead body; the message about that was lost
}
void OnThrow(const ThrowGrenadeAck& thrown) {
  const Ref<Character> thrower = Character::Find(thrown.user);
  if (thrower && (!thrower->IsMine || InGameSend::StopAwaitingRelay(thrown.from)))
    ProjectileGrenade::Create(thrown.from, thrown.velocity, thrown.name, *thrower);
}
void OnBomb(const BombAck& burst) {
  const bool isShown = burst.user == UserInfo::GameID && !InGameSend::StopAwaitingRelay(burst.at);
  if (isShown && burst.victims.empty()) return;
  std::vector<ProjectileGrenade::Victim> victims;
  for (size_t i = 0; i < burst.victims.size(); ++i)
    if (const Ref<Character> victim = Character::Find(burst.victims[i]))
      victims.push_back({victim, burst.healthLeft[i]});
  ProjectileGrenade::Bomb(Character::Find(burst.user), burst.at, isShown ? "" : burst.effect, victims,
                          GrenadeType(burst.type));
}
void OnDamage(const DamageAck& damage) {
  const Ref<Character> victim = Character::Find(damage.victim);
  if (!victim) return;
  victim->Damage({.hp = damage.healthLeft, .shooter = Character::Find(damage.user), .weapon = damage.weapon});
  // Without a shooter, the server repeats the health, since the shot may have been lost. It is set here because
  // Damage() has no effect between rounds.
  if (!damage.user && victim->Status.IsAlive() && damage.healthLeft < victim->Status.Current.HP)
    victim->SetHealth(std::max(damage.healthLeft, 1));
}
// A killer who has just joined may still be unknown. The game server's message about the same kill will count it.
void OnKill(const KillInfoAck& kill) {
  const Ref<Character> dead = Character::Find(kill.dead);
  if (dead && kill.killer && !Character::Find(kill.killer)) dead->Death();
  else InGameReceive::UpdateKillInfo(kill);
}
}  // namespace

const Handlers bodyHandlers(Handlers::MatchServer,
                            {On<OnMove>(), On<OnSitWalk>(), On<OnInput>(), On<OnAnimation>(), OnFrequent<OnFire>(),
                             On<OnThrow>(), On<OnBomb>(), On<OnDamage>(), On<OnKill>()});
