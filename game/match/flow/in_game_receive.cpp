#include "game/match/flow/in_game_receive.h"

#include "game/common/scenes/util.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/players.h"
#include "game/match/weapons/inventory.h"

void InGameReceive::UpdateKillInfo(const KillInfoAck& kill) {
  const Ref<Character> killer = Character::Find(kill.killer), dead = Character::Find(kill.dead);
  if (!dead) return;  // has just joined; the same message from the other server will arrive later
  const bool enemies = killer && killer != dead && Character::IsEnemy(*killer, *dead);
  if (!Ingame::instance || (!Util::IsTraining() && !Ingame::instance->rounds.ledger.AddIfNew(kill, enemies))) return;
  KillEvent(kill.killer, kill.dead, kill.weapon, kill.kills);
  dead->ReceiveOtherDeath(kill.headshot, kill.killer);
  RefreshKillInfoEvent();  // last, since the death may count as an assist
}

void InGameReceive::RandomSpawn(const AllAround::RandomSpawn& spawns) {
  if (!Ingame::instance) return;
  for (const AllAround::Respawn& spawn : spawns.users) {
    Ingame::instance->rounds.ledger.Revived(spawn.user);
    const Ref<Character> body = Character::Find(spawn.user);
    if (!body) {
      Ingame::instance->players.Spawned(spawn.user);
      continue;
    }
    body->Status.IsWatch = false;
    if (!body->isObserver && body->Inven && spawn.set >= 0 && spawn.set <= int(Inventory::TypeValue::D))
      body->Inven->ReceiveType(Inventory::TypeValue(spawn.set));
    Ingame::instance->players.Revive(*body, spawn.spawn);
  }
}

void InGameReceive::PlayerLeft(uint16_t id) {
  if (Ingame::instance) Ingame::instance->rounds.ledger.ForgetPlayer(id);
  if (const Ref<Character> body = Character::Find(id)) ExitPlayerEvent(*body);
}

void InGameReceive::StartClock(float seconds) {
  constexpr float day = 24 * 60 * 60;
  TimerStartEvent(std::clamp(seconds, 0.f, day));
}
