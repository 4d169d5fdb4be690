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
    : state(server, room), bots(state, mission, [this](Fighter& bot, const Packet& packet) { Receive(bot, packet); }) {
  for (const XQ_GAMEROOM_USERINFO& member : room.state.members) Expect(member);
  const auto isBot = [](const Fighter& fighter) { return fighter.bot != nullptr; };
  if (std::any_of(state.fighters.begin(), state.fighters.end(), isBot)) firstReadyAt = state.Now();
}

// --- joining and leaving

void Match::Expect(const XQ_GAMEROOM_USERINFO& member) {
  Fighter* known = state.Find(member.id);
  Fighter& fighter = known ? *known : state.fighters.emplace_back();
  state.maxFighters = std::max(state.maxFighters, state.fighters.size());
  fighter.user = member.id;
  fighter.pos = member.pos;
  fighter.isObserver = state.room.Observes(member);
  if (!fighter.isObserver) state.clans[member.IsBlue()] = member.clan_name;
  if (const Player* player = state.PlayerOf(fighter)) {
    fighter.isClient = player->IsClient();
    fighter.weapons = WeaponsOf(*player->account, state.server.shared.goods);
    if (!known) fighter.weaponSet = player->account->wareInUse;
    if (player->FightsWithoutClient() && !fighter.isObserver) bots.AddBot(fighter, *player->account);
  }
  PlaceAtSpawn(fighter, fighter.pos);
}

bool Match::IsJoiningLate(uint16_t user) {
  const Fighter* fighter = state.Find(user);
  return state.phase != Phase::Loading && fighter && !fighter->isObserver && !fighter->hasCharacter;
}

int32_t Match::WeaponSetOf(const Player& player) {
  const Fighter* fighter = state.Find(player.id);
  return fighter ? fighter->weaponSet : player.account->wareInUse;
}

void Match::Enter(uint16_t user, std::function<void(const Packet&)> toClient) {
  Fighter* fighter = state.Find(user);
  if (!fighter) return;
  fighter->toClient = std::move(toClient);
  fighter->toClient(Pack(EnterAck{user}));
  if (fighter->clientHasLoaded && state.phase == Phase::Fight) reminders.TellMissedState(*fighter);  // reconnected
}

void Match::Loaded(Player& player) {
  Fighter* fighter = state.Find(player.id);
  if (!fighter) return player.Send(EndDataLoadingAck{1});
  if (std::exchange(fighter->clientHasLoaded, true)) return;
  const double now = state.Now();
  if (firstReadyAt == 0) firstReadyAt = now;
  if (state.phase == Phase::Loading) return;
  // Killed while loading: the client knows about neither the death nor the place of the respawn.
  if (fighter->deaths > 0 && state.phase == Phase::Fight && !HasRounds(state.Mode())) Spawn({fighter});
  // A player who was expected but loaded slowly already has a character and can use it.
  if (fighter->hasCharacter && state.phase == Phase::Fight && fighter->health > 0) {
    player.Send(GameStartNotice{});
  } else {
    player.Send(EndDataLoadingAck{0});
    fighter->spawnedAt = 0;
  }
  if (!std::exchange(fighter->hasCharacter, !fighter->isObserver)) {
    for (Player* other : state.server.players) {
      if (other == &player || other->room != &state.room) continue;
      SendMember(*other, *state.room.Find(player.id));
      if (state.room.Plays(other->id)) other->Send(IntrusionUserSerialNotice{player.id, fighter->pos});
    }
    fighter->health = HasRounds(state.Mode()) ? 0 : Fighter::fullHealth;  // waits for the next round
  }
  fighter->joinedAt = now;
  fighter->stateRepeatsLeft = 2;
  fighter->isNewUntil = now + 10;
  if (state.phase == Phase::Fight && fighter->toClient)
    fighter->toClient(Pack(TimerAck{float(state.clockEndsAt - now)}));
  // All others of the player's side may have left before the round began.
  if (HasRounds(state.Mode()) && !fighter->isObserver) EndRoundIfDecided();
}

void Match::Leave(uint16_t user) {
  Fighter* fighter = state.Find(user);
  if (!fighter) return;
  mission.LoseCarrier(*fighter);
  if (state.phase == Phase::Fight || state.phase == Phase::Pause) PayLeaver(state, *fighter);
  state.fighters.remove_if([&](const Fighter& one) { return &one == fighter; });
  state.TellAll(ExitDuringPlayAck{{user}});
  if (state.phase == Phase::Loading) return;
  if (!state.HasOpponents()) return End();  // the remaining side has won
  if (state.phase == Phase::Fight && HasRounds(state.Mode())) EndRoundIfDecided();
}

// --- spawning and dying

glm::vec3 Match::SpawnPoint(const Fighter& fighter, size_t spawn) const {
  const eTEAMFLAG side = state.SideOf(fighter);
  if (side == INDIVIDUAL) return state.navigation.SpawnPoint(NavigationGraph::Alone, spawn);
  return state.navigation.SpawnPoint(IsBlue(side) ? NavigationGraph::Blue : NavigationGraph::Red, spawn / 2);
}
void Match::PlaceAtSpawn(Fighter& fighter, size_t spawn) {
  const NavigationGraph& navigation = state.navigation;
  fighter.spawn = spawn;
  fighter.placeBefore = fighter.body.at;
  fighter.spawnPlace = SpawnPoint(fighter, spawn);
  fighter.body = {fighter.user, fighter.spawnPlace, navigation.IsEmpty() ? 0 : navigation.Nearest(fighter.spawnPlace),
                  false};
  fighter.trail.Add(fighter.spawnPlace, state.Now());
  if (fighter.bot) fighter.bot->Spawn(fighter.spawnPlace);
}

// In a team, everybody has their own spawn point. Otherwise players respawn where nobody stands and no enemy sees them,
// with near and far spawn points taking turns.
size_t Match::NextSpawn(const Fighter& fighter) const {
  constexpr size_t spawns = 16, step = 5;
  if (HasTeams(state.Mode())) return fighter.pos;
  const auto next = [&](size_t steps) { return (fighter.spawn + step * steps) % spawns; };
  for (size_t steps = 1; steps < spawns; ++steps)
    if (IsFree(fighter, SpawnPoint(fighter, next(steps)))) return next(steps);
  return next(1);
}
bool Match::IsFree(const Fighter& fighter, glm::vec3 at) const {
  constexpr float minDistance = 1.5f;  // metres
  const NavigationGraph& navigation = state.navigation;
  if (navigation.IsEmpty()) return true;
  const int waypoint = navigation.Nearest(at);
  return std::none_of(state.fighters.begin(), state.fighters.end(), [&](const Fighter& one) {
    if (&one == &fighter || one.health <= 0 || !one.IsPresent()) return false;
    return glm::distance(one.body.at, at) < minDistance ||
           (state.AreEnemies(one, fighter) && navigation.Sees(one.body.waypoint, waypoint));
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
    fighter->spawnedAt = state.Now();
    fighter->protectedUntil = fighter->spawnedAt + SpawnProtectionSeconds(state.Mode());
    const size_t spawn = NextSpawn(*fighter);
    notice.users.push_back({fighter->user, fighter->weaponSet, uint8_t(spawn)});
    PlaceAtSpawn(*fighter, spawn);
  }
  state.TellThroughGameServer(notice);
}

void Match::HandleKills(const DamageSystem::Kills& kills) {
  if (kills.empty()) return;
  for (const KillInfoAck& kill : kills) HandleKill(kill);
  if (HasRounds(state.Mode())) return EndRoundIfDecided();
  const Fighter& killer = *state.Find(kills[0].killer);
  const int reached = CountsPoints(state.Mode()) ? state.ScoreOf(killer) : killer.kills;
  if (reached >= state.room.state.condition) End();
}

void Match::HandleKill(KillInfoAck kill) {
  Fighter &killer = *state.Find(kill.killer), &dead = *state.Find(kill.dead);
  const bool isEnemy = &killer != &dead && state.AreEnemies(killer, dead);
  ++dead.deaths;
  dead.SelectMainWeapon();  // the weapon in hand has been dropped
  mission.LoseCarrier(dead);
  if (isEnemy) {
    ++killer.kills;
    CountKill(state.server.shared.goods.FindNamedWeapon(kill.weapon), kill.headshot, killer.clanRecord);
    if (CountsPoints(state.Mode())) state.ScoreOf(killer) += MatchRules::pointsPerKill;
  }
  kill.kills = killer.kills;
  state.TellAll(kill);
  state.TellThroughGameServer(UserDeadNotice{kill});
  if (!HasRounds(state.Mode())) dead.respawnsAt = state.Now() + MatchRules::respawnDelay;
}

// --- rounds

constexpr float roundFactor = 1.06f, matchFactor = 1.25f;  // factors by which bots get better or worse

void Match::Update() {
  constexpr double secondsToWait = 15, secondsBetweenMoves = .1;
  const double now = state.Now();
  if (state.room.status == Room_Info::Waiting && endedAt == 0) {
    state.phase = Phase::Over;
    endedAt = now;
  }
  reminders.Update();
  if (state.phase == Phase::Loading) {
    if (state.IsLoaded() || (firstReadyAt > 0 && now >= firstReadyAt + secondsToWait)) Begin();
  } else if (state.phase == Phase::Pause && now >= nextRoundAt) {
    StartRound();
  } else if (state.phase == Phase::Fight) {
    std::vector<Fighter*> due;
    for (Fighter& fighter : state.fighters)
      if (fighter.respawnsAt && now >= fighter.respawnsAt) due.push_back(&fighter);
    if (!due.empty()) Spawn(due);
    bots.Update(secondsBetweenMoves);
    if (const Mission::Winner winner = mission.Update()) EndRound(*winner);
    if (now >= state.clockEndsAt && !mission.BombArea()) TimeIsUp();
  }
}

void Match::Begin() {
  state.phase = Phase::Fight;
  beganAt = state.Now();
  for (Fighter& fighter : state.fighters) {
    fighter.spawnedAt = fighter.joinedAt = beganAt;
    fighter.hasCharacter = !fighter.isObserver;
  }
  mission.Begin();
  BeginMatch(state.server, state.room);
  state.TellThroughGameServer(GameStartNotice{});
  StartClock();
  if (!state.HasOpponents()) End();  // the opponents left during loading
}

void Match::StartClock() {
  const float time = TimeLimitSeconds(state.Mode());
  state.clockEndsAt = state.Now() + time;
  state.TellAll(TimerAck{time});
}

void Match::StartRound() {
  state.phase = Phase::Fight;
  mission.Begin();
  state.TellThroughGameServer(RoundStartNotice{});
  std::vector<Fighter*> everybody;
  for (Fighter& fighter : state.fighters)
    if (fighter.hasCharacter) everybody.push_back(&fighter);
  Spawn(everybody);
  StartClock();
}

void Match::TimeIsUp() {
  if (!HasRounds(state.Mode())) return End();
  mission.TimeIsUp();
  const bool hadMission = HasMission(state.Mode());
  EndRound(!hadMission && state.CountAlive(REDTEAM) > state.CountAlive(BLUETEAM) ? REDTEAM : BLUETEAM);
}

// If the last players of both teams die at once, blue has stopped red.
void Match::EndRoundIfDecided() {
  if (state.IsBeaten(REDTEAM) && !mission.BombArea()) return EndRound(BLUETEAM);  // a ticking bomb can still win
  if (state.IsBeaten(BLUETEAM)) EndRound(REDTEAM);
}

void Match::EndRound(eTEAMFLAG winner) {
  constexpr double pause = 5;
  if (state.phase != Phase::Fight) return;
  state.phase = Phase::Pause;
  nextRoundAt = state.Now() + pause;
  state.TellThroughGameServer(EndGameRoundReq{winner});
  bots.AdaptSkill(roundFactor, [&](const Fighter& one) { return state.SideOf(one) == winner; });
  if (++state.scores[IsBlue(winner)] >= state.room.state.condition) End();
}

void Match::End() {
  if (std::exchange(state.phase, Phase::Over) == Phase::Over) return;
  PayAll(state);
  if (!HasRounds(state.Mode())) bots.AdaptSkill(matchFactor, [this](const Fighter& one) { return state.IsBest(one); });
  EndMatch(state.server, state.room);
}

bool Match::IsWorthJoining() const {
  const int best = std::max(state.scores[0], state.scores[1]);
  return state.phase == Phase::Fight && best * 2 < state.room.state.condition &&
         (state.clockEndsAt - state.Now()) * 2 > TimeLimitSeconds(state.Mode());
}

bool Match::CanBeRemoved() const {
  constexpr double keepSeconds = 4;
  return endedAt > 0 && state.Now() > endedAt + keepSeconds;
}

}  // namespace servers
