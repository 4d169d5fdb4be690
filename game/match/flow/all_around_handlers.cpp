// Short messages between players, passed on by the match server.
#include "game/common/data/user_info.h"
#include "game/common/network/handlers.h"
#include "game/match/characters/player_move.h"
#include "game/match/flow/in_game_receive.h"
#include "game/match/flow/ingame.h"
#include "game/match/weapons/inventory.h"

namespace {

bool IsMe(uint16_t user) { return Character::MyPlayer && user == UserInfo::GameID; }

void Handle(std::monostate) {}  // unknown to this client

// ---- for a player who joins late

void Handle(const AllAround::UserDataForNewUser& state) {
  if (!IsMe(state.newUser)) return;
  Ingame::instance->players.HideWaiting(state);
  for (const AllAround::UserData& user : state.users) {
    const Ref<Character> body = Character::Find(user.user);
    if (!body || body->IsMine) continue;
    body->PlayData.KillCount = LimitCount(user.kills);
    body->PlayData.DeadCount = LimitCount(user.deaths);
    Ingame::instance->rounds.ledger.SetIncluded(user.user, user.kills);
    if (body->Inven && user.slot >= 0 && user.slot < Inventory::SlotCount)
      body->Inven->Receive(KeyEvent(int(KeyEvent::Weapon1) + user.slot));
    body->SetPosition(user.position);
    if (body->hasRespawned) continue;  // which the sender may not have known yet
    if (user.hp <= 0) body->Death();
    else if (user.hp < body->Status.Current.HP) body->SetHealth(user.hp);
  }
  InGameReceive::RefreshKillInfoEvent();
  InGameReceive::StartClock(state.remainingTime);
}
void Handle(const AllAround::TeamWinDataForNewUser& scores) {
  if (IsMe(scores.newUser)) InGameReceive::RefreshTeamWinInfoEvent(LimitCount(scores.blue), LimitCount(scores.red));
}

// ---- missions

void Handle(const AllAround::EscapeDataResult& escape) { InGameReceive::MissionObjectEscapeEvent(escape.result); }
void Handle(const AllAround::PlunderDataResult& plunder) {
  InGameReceive::MissionObjectPlunderResultEvent(plunder.result);
}
void Handle(const AllAround::PlunderDataRun& loot) {
  InGameReceive::MissionObjectPlunderRunEvent(loot.run, loot.user, loot.position);
}

// ---- characters

void Handle(const AllAround::RandomSpawn& spawns) { InGameReceive::RandomSpawn(spawns); }
void Handle(const AllAround::Death& death) {
  if (const Ref<Character> body = Character::Find(death.user)) body->ReceiveOtherDeath(death.headshot, death.shooter);
}
void Handle(const AllAround::PickUp& pickUp) {
  if (const Ref<Character> body = Character::Find(pickUp.user)) body->ReceivePickUp(pickUp.dead, pickUp.weapon);
}
void Handle(const AllAround::Ladder& ladder) {
  const Ref<Character> body = Character::Find(ladder.user);
  if (body && !body->IsMine && body->Move) body->Move->m_isLadder = ladder.on;
}

void OnAllAround(const AllAroundAck& message) {
  std::visit([](const auto& fact) { Handle(fact); }, message.fact);
}
}  // namespace

const Handlers allAroundHandlers(Handlers::MatchServer, {On<OnAllAround>()});
