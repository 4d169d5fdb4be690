#include "servers/match/match.h"

#include <algorithm>

#include "messages/match_rounds.h"
#include "messages/match_rules.h"
#include "messages/match_start.h"
#include "servers/match/pay.h"
#include "servers/match/start.h"

namespace servers {

using enum eTEAMFLAG;

static std::set<std::string> WeaponsOf(const Account& account, const Goods& goods) {
  std::set<std::string> weapons;
  for (const XQ_WARE& ware : account.wares.wares)
    for (const int32_t serial : ware.iware) {
      const XQ_ITEM* item = serial ? account.FindItem(serial) : nullptr;
      const WeaponRow* weapon = item ? goods.FindWeapon(item->itemcode) : nullptr;
      if (weapon) weapons.insert(weapon->name);
    }
  return weapons;
}

Match::Match(GameServer& server, Room& room)
    : battle(server, room),
      squad(battle, mission, [this](Fighter& bot, const Packet& packet) { Receive(bot, packet); }) {
  for (const XQ_GAMEROOM_USERINFO& member : room.state.members) Expect(member);
  const auto isBot = [](const Fighter& fighter) { return fighter.bot != nullptr; };
  if (std::any_of(battle.fighters.begin(), battle.fighters.end(), isBot)) firstReadyAt = battle.Now();
}

// --- joining and leaving

void Match::Expect(const XQ_GAMEROOM_USERINFO& member) {
  Fighter* known = battle.Find(member.id);
  Fighter& fighter = known ? *known : battle.fighters.emplace_back();
  battle.maxFighters = std::max(battle.maxFighters, battle.fighters.size());
  fighter.user = member.id;
  fighter.pos = member.pos;
  fighter.isObserver = battle.room.Observes(member);
  if (!fighter.isObserver) battle.clans[member.IsBlue()] = member.clan_name;
  if (const Player* player = battle.PlayerOf(fighter)) {
    fighter.isClient = player->IsClient();
    fighter.weapons = WeaponsOf(*player->account, battle.server.shared.goods);
    if (!known) fighter.weaponSet = player->account->wareInUse;
    if (player->FightsByHimself() && !fighter.isObserver) squad.AddBot(fighter, *player->account);
  }
  PlaceAtSpawn(fighter, fighter.pos);
}

int32_t Match::WeaponSetOf(const Player& player) {
  const Fighter* fighter = battle.Find(player.id);
  return fighter ? fighter->weaponSet : player.account->wareInUse;
}

void Match::Enter(uint16_t user, std::function<void(const Packet&)> toClient) {
  Fighter* fighter = battle.Find(user);
  if (!fighter) return;
  fighter->toClient = std::move(toClient);
  fighter->toClient(Pack(EnterAck{user}));
  if (fighter->clientHasLoaded && battle.phase == Phase::Fight) reminders.TellMissedState(*fighter);  // reconnected
}

void Match::Loaded(Player& player) {
  Fighter* fighter = battle.Find(player.id);
  if (!fighter) return player.Send(EndDataLoadingAck{1});
  if (std::exchange(fighter->clientHasLoaded, true)) return;
  const double now = battle.Now();
  if (firstReadyAt == 0) firstReadyAt = now;
  if (battle.phase == Phase::Loading) return;
  // A player who was expected but loaded slowly already has a character and can use it.
  if (fighter->hasCharacter && battle.phase == Phase::Fight && fighter->health > 0) player.Send(GameStartNotice{});
  else player.Send(EndDataLoadingAck{0});
  if (!std::exchange(fighter->hasCharacter, !fighter->isObserver)) {
    for (Player* other : battle.server.players)
      if (other != &player && other->room == &battle.room && battle.room.Plays(other->id))
        other->Send(IntrusionUserSerialNotice{player.id, fighter->pos});
    fighter->health = HasRounds(battle.Mode()) ? 0 : Fighter::fullHealth;  // waits for the next round
  }
  fighter->joinedAt = now;
  fighter->stateRepeatsLeft = 2;
  fighter->isNewUntil = now + 10;
  if (battle.phase == Phase::Fight && fighter->toClient)
    fighter->toClient(Pack(TimerAck{float(battle.clockEndsAt - now)}));
}

void Match::Leave(uint16_t user) {
  Fighter* fighter = battle.Find(user);
  if (!fighter) return;
  mission.LoseCarrier(*fighter);
  if (battle.phase == Phase::Fight || battle.phase == Phase::Pause) PayLeaver(battle, *fighter);
  battle.fighters.remove_if([&](const Fighter& one) { return &one == fighter; });
  battle.TellAll(ExitDuringPlayAck{{user}});
  if (battle.phase == Phase::Loading) return;
  if (!battle.HasOpponents()) return End();  // the remaining side has won
  if (battle.phase == Phase::Fight && HasRounds(battle.Mode())) EndRoundIfDecided();
}

// --- spawning and dying

glm::vec3 Match::SpawnPoint(const Fighter& fighter, size_t spawn) const {
  const eTEAMFLAG side = battle.SideOf(fighter);
  if (side == INDIVIDUAL) return battle.ways.Begin(Ways::Alone, spawn);
  return battle.ways.Begin(IsBlue(side) ? Ways::Blue : Ways::Red, spawn / 2);
}
void Match::PlaceAtSpawn(Fighter& fighter, size_t spawn) {
  const Ways& ways = battle.ways;
  fighter.spawn = spawn;
  fighter.placeBefore = fighter.body.at;
  fighter.spawnPlace = SpawnPoint(fighter, spawn);
  fighter.body = {fighter.user, fighter.spawnPlace, ways.IsEmpty() ? 0 : ways.Nearest(fighter.spawnPlace), false};
  fighter.trail.Add(fighter.spawnPlace, battle.Now());
  if (fighter.bot) fighter.bot->Spawn(fighter.spawnPlace);
}

// In a team, everybody has their own spawn point. Otherwise players respawn where nobody stands and no enemy sees them,
// with near and far spawn points taking turns.
size_t Match::NextSpawn(const Fighter& fighter) const {
  constexpr size_t spawns = 16, step = 5;
  if (HasTeams(battle.Mode())) return fighter.pos;
  const auto next = [&](size_t steps) { return (fighter.spawn + step * steps) % spawns; };
  for (size_t steps = 1; steps < spawns; ++steps)
    if (IsFree(fighter, SpawnPoint(fighter, next(steps)))) return next(steps);
  return next(1);
}
bool Match::IsFree(const Fighter& fighter, glm::vec3 at) const {
  constexpr float minDistance = 1.5f;  // metres
  const Ways& ways = battle.ways;
  if (ways.IsEmpty()) return true;
  const int waypoint = ways.Nearest(at);
  return std::none_of(battle.fighters.begin(), battle.fighters.end(), [&](const Fighter& one) {
    if (&one == &fighter || one.health <= 0 || !one.IsPresent()) return false;
    return glm::distance(one.body.at, at) < minDistance ||
           (battle.AreEnemies(one, fighter) && ways.Sees(one.body.waypoint, waypoint));
  });
}

void Match::Spawn(const std::vector<Fighter*>& spawning) {
  UserReviveNotice notice;
  for (Fighter* fighter : spawning) {
    fighter->health = Fighter::fullHealth;
    fighter->respawnsAt = 0;
    fighter->grenadesThrown = 0;
    fighter->lastStance = fighter->lastMove = {};  // stands, and at another position
    fighter->SelectMainWeapon();
    fighter->spawnedAt = battle.Now();
    fighter->protectedUntil = fighter->spawnedAt + SecondsProtected(battle.Mode());
    const size_t spawn = NextSpawn(*fighter);
    notice.users.push_back({fighter->user, fighter->weaponSet, uint8_t(spawn)});
    PlaceAtSpawn(*fighter, spawn);
  }
  battle.TellThroughGameServer(notice);
}

void Match::HandleKills(const Harm::Kills& kills) {
  if (kills.empty()) return;
  for (const KillInfoAck& kill : kills) HandleKill(kill);
  if (HasRounds(battle.Mode())) return EndRoundIfDecided();
  const Fighter& killer = *battle.Find(kills[0].killer);
  const int reached = CountsPoints(battle.Mode()) ? battle.ScoreOf(killer) : killer.kills;
  if (reached >= battle.room.state.condition) End();
}

void Match::HandleKill(KillInfoAck kill) {
  Fighter &killer = *battle.Find(kill.killer), &dead = *battle.Find(kill.dead);
  const bool isEnemy = &killer != &dead && battle.AreEnemies(killer, dead);
  ++dead.deaths;
  dead.SelectMainWeapon();  // the weapon in hand has been dropped
  mission.LoseCarrier(dead);
  if (isEnemy) {
    ++killer.kills;
    CountKill(battle.server.shared.goods.FindNamedWeapon(kill.weapon), kill.headshot, killer.clanRecord);
    if (CountsPoints(battle.Mode())) battle.ScoreOf(killer) += MatchRules::pointsOfAKill;
  }
  kill.kills = killer.kills;
  battle.TellAll(kill);
  battle.TellThroughGameServer(UserDeadNotice{kill});
  if (!HasRounds(battle.Mode())) dead.respawnsAt = battle.Now() + MatchRules::secondsDead;
}

// --- rounds

constexpr float roundFactor = 1.06f, matchFactor = 1.25f;  // factors by which bots get better or worse

void Match::Update() {
  constexpr double secondsToWait = 15, secondsBetweenMoves = .1;
  const double now = battle.Now();
  if (battle.room.status == Room_Info::Waiting && endedAt == 0) {
    battle.phase = Phase::Over;
    endedAt = now;
  }
  reminders.Update();
  if (battle.phase == Phase::Loading) {
    if (battle.IsLoaded() || (firstReadyAt > 0 && now >= firstReadyAt + secondsToWait)) Begin();
  } else if (battle.phase == Phase::Pause && now >= nextRoundAt) {
    StartRound();
  } else if (battle.phase == Phase::Fight) {
    std::vector<Fighter*> due;
    for (Fighter& fighter : battle.fighters)
      if (fighter.respawnsAt && now >= fighter.respawnsAt) due.push_back(&fighter);
    if (!due.empty()) Spawn(due);
    squad.Update(secondsBetweenMoves);
    if (const Mission::Winner winner = mission.Update()) EndRound(*winner);
    if (now >= battle.clockEndsAt && !mission.ChargedArea()) TimeIsUp();
  }
}

void Match::Begin() {
  battle.phase = Phase::Fight;
  beganAt = battle.Now();
  for (Fighter& fighter : battle.fighters) {
    fighter.spawnedAt = fighter.joinedAt = beganAt;
    fighter.hasCharacter = !fighter.isObserver;
  }
  mission.Begin();
  BeginMatch(battle.server, battle.room);
  battle.TellThroughGameServer(GameStartNotice{});
  StartClock();
  if (!battle.HasOpponents()) End();  // the opponents left during loading
}

void Match::StartClock() {
  const float time = SecondsToPlay(battle.Mode());
  battle.clockEndsAt = battle.Now() + time;
  battle.TellAll(TimerAck{time});
}

void Match::StartRound() {
  battle.phase = Phase::Fight;
  mission.Begin();
  battle.TellThroughGameServer(RoundStartNotice{});
  std::vector<Fighter*> everybody;
  for (Fighter& fighter : battle.fighters)
    if (fighter.hasCharacter) everybody.push_back(&fighter);
  Spawn(everybody);
  StartClock();
}

void Match::TimeIsUp() {
  if (!HasRounds(battle.Mode())) return End();
  mission.TimeIsUp();
  const bool hadMission = HasMission(battle.Mode());
  EndRound(!hadMission && battle.Living(REDTEAM) > battle.Living(BLUETEAM) ? REDTEAM : BLUETEAM);
}

void Match::EndRoundIfDecided() {
  if (battle.IsBeaten(BLUETEAM)) return EndRound(REDTEAM);
  if (battle.IsBeaten(REDTEAM) && !mission.ChargedArea()) EndRound(BLUETEAM);  // a ticking charge can still win
}

void Match::EndRound(eTEAMFLAG winner) {
  constexpr double pause = 5;
  if (battle.phase != Phase::Fight) return;
  battle.phase = Phase::Pause;
  nextRoundAt = battle.Now() + pause;
  battle.TellThroughGameServer(EndGameRoundReq{winner});
  squad.AdaptSkill(roundFactor, [&](const Fighter& one) { return battle.SideOf(one) == winner; });
  if (++battle.scores[IsBlue(winner)] >= battle.room.state.condition) End();
}

void Match::End() {
  if (std::exchange(battle.phase, Phase::Over) == Phase::Over) return;
  PayAll(battle);
  if (!HasRounds(battle.Mode()))
    squad.AdaptSkill(matchFactor, [this](const Fighter& one) { return battle.IsBest(one); });
  EndMatch(battle.server, battle.room);
}

bool Match::IsWorthJoining() const {
  const int best = std::max(battle.scores[0], battle.scores[1]);
  return battle.phase == Phase::Fight && best * 2 < battle.room.state.condition &&
         (battle.clockEndsAt - battle.Now()) * 2 > SecondsToPlay(battle.Mode());
}

bool Match::CanBeRemoved() const {
  constexpr double keepSeconds = 4;
  return endedAt > 0 && battle.Now() > endedAt + keepSeconds;
}

}  // namespace servers
