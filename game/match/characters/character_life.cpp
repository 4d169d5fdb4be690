// How a character takes damage, dies and respawns.
#include "game/common/scenes/util.h"
#include "game/match/characters/character_pose.h"
#include "game/match/characters/fight_events.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_camera.h"
#include "game/match/characters/player_move.h"
#include "game/match/characters/player_sit.h"
#include "game/match/characters/ragdoll.h"
#include "game/match/effects/effect.h"
#include "game/match/weapons/event_grenade.h"
#include "game/match/weapons/inventory.h"

static constexpr float shakePower = .1f;

// ---- damage

void Character::Damage(const Hit& hit) {
  if (!Util::IsTraining()) return NormalDamage(hit.hp, hit.force, hit.shooter);
  if (Status.IsDeath()) return;
  TakeDamage(hit.hp, hit.force, hit.shooter);
  if (Status.IsDeath()) ReportKill(hit);
}
void Character::NormalDamage(int healthLeft, glm::vec3 force, Character* shooter) {
  const int health = std::max(healthLeft, 0), damage = Status.Current.HP - health;
  if (!Status.IsAlive() || damage == 0 || recentHealth.WasJustReceived(health)) return;
  if (damage > 0) return TakeDamage(damage, force, shooter);
  SetHealth(std::min(health, Status.Default.HP));
}
void Character::SetHealth(int health) {
  Status.Current.HP = health;
  if (IsMine) FightEvents::healthChanged();
}
// Datagrams may arrive twice or late. A health value that was received within the last second is ignored, above all so
// that an old one doesn't heal.
bool Character::RecentHealth::WasJustReceived(int health) {
  constexpr double recent = 1;
  for (auto& [value, at] : last)
    if (value == health && Time::now < at + recent) return true;
  last[next++ % last.size()] = {health, Time::now};
  return false;
}
void Character::TakeDamage(int damage, glm::vec3 force, Character* shooter) {
  if (isObserver) return;
  Status.Damage(damage);
  if (force == glm::vec3(0) && shooter) force = object().Position() - shooter->object().Position();
  pose->Flinch(force);
  if (!IsMine) {
    wasHitByPlayer |= shooter && shooter->IsMine && IsEnemy(*shooter, *this);
    return;
  }
  _PlayerCamera->Shake(shakePower);
  FightEvents::hurt(damage, shooter);
}
void Character::ReportKill(const Hit& hit) {
  InGameSend::SendKillInfo(hit.shooter ? hit.shooter->Id : 0, Id, hit.weapon, hit.part == HitBox::Part::Head);
}

// ---- death

void Character::ReceiveOtherDeath(bool headshot, uint16_t shooter) {
  Death();
  if (!MyPlayer) return;
  const bool byMe = shooter == MyPlayer->Id;
  if (wasHitByPlayer && !byMe) ++MyPlayer->Status.Profile.Assist;
  if (!byMe) return;
  MyPlayer->PlayData.HeadShotKill += headshot;
  if (!IsMine) MyPlayer->m_event->Kill();
  FightEvents::killed(*this, headshot);
}
void Character::Death() {
  if (isObserver) return;
  if (std::exchange(isDown, true)) {
    diesAgain = true;
    return;
  }
  const glm::vec3 velocity = Move->Velocity();
  Status.Current.HP = 0;
  Status.Current.Invincibility = true;
  MarkAsEnemy(isMarkedAsEnemy);
  ragdoll->Fall(velocity, pose->LastHitDirection());
  if (const Ref<Effect> cry =
          Effect::Create("Sound3D", _Gender == Gender::Man ? "vx1_hitbody_man" : "vx1_hitbody_girl"))
    cry->object().SetPosition(object().Position());
  if (IsMine) {
    MaterialOrigin();  // visible to the player from now on
    Inven->DeathMine();
  } else {
    Inven->OtherDeath();
  }
  died(*this);
}

// ---- respawn

void Character::Revive(Ref<Object> point) {
  if (isObserver) return;
  isDown = true;  // also for living players who are moved to a spawn point for a new round
  hasRespawned = true;
  diesAgain = false;
  respawning.Stop();
  respawning = Run(ReviveAt(point ? point : StartPosition));
}
Routine Character::ReviveAt(Ref<Object> point) {
  RenderEnable(false);
  ragdoll->Rise();
  SetPosition(point->Position(), point->Angles());
  if (IsMine) InGameSend::CharacterMove(object().Position(), object().Angles().y, {}, _PlayerCamera->GetAimAngle());
  co_await NextFrame();  // animation controls the bones again by then

  RenderEnable(true);
  isDown = wasHitByPlayer = false;
  recentHealth = {};
  recentHealth.WasJustReceived(0);  // hits on the dead body may arrive late, too
  Status.Init();
  MarkAsEnemy(isMarkedAsEnemy);
  Move->Init();
  _PlayerSit->Reset();
  stance.Reset();
  Inven->Revive();
  ReceiveSetSitWalk(false, false);
  if (!Util::IsTraining()) Run(Protect());
  if (IsMine) {
    MaterialInvisible();
    _PlayerCamera->Revive();
  }
  revived(*this);
  if (diesAgain) Death();
}
Routine Character::Protect() {
  Status.Current.Invincibility = true;
  co_await Seconds(SpawnProtectionSeconds(Util::CurrentGameMode));
  Status.Current.Invincibility = false;
}
