#include "localserver/match/match.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <numeric>

#include "game/messages/find.h"
#include "game/messages/match_rounds.h"
#include "game/messages/match_start.h"
#include "localserver/missions.h"

namespace localserver {

namespace {

constexpr double secondsToWait = 15, secondsToRevive = 5, pauseBetweenRounds = 5, secondsBetweenQuestions = 1;
constexpr double secondsBetweenMoves = .1;
constexpr double secondsToExplode = 48;  // a little more than the clients count
constexpr int pointsOfAKill = 5, mostReminders = 3;
constexpr float afterRound = 1.06f, afterMatch = 1.25f;  // so much better or worse are bots then

bool IsBlue(eTEAMFLAG side) { return side == eTEAMFLAG::BLUETEAM; }

}  // namespace

Match::Match(GameServer& server, Room& room)
    : server(server), room(room), ways(server.world.options.content, room.state.map) {
  std::vector<float> ofPeople;
  for (const XQ_GAMEROOM_USERINFO& member : room.state.members)
    if (const Player* player = server.FindPlayer(member.id); player && !player->FightsByHimself())
      ofPeople.push_back(player->account->rivals);
  if (!ofPeople.empty()) rivals = std::accumulate(ofPeople.begin(), ofPeople.end(), 0.f) / float(ofPeople.size());
  for (const XQ_GAMEROOM_USERINFO& member : room.state.members) Expect(member);
  if (std::any_of(fighters.begin(), fighters.end(), [](auto& one) { return one.second.own != nullptr; }))
    waitsSince = Now();
}

eTEAMFLAG Match::SideOf(const Fighter& fighter) const {
  if (!HasTeams(room.state.room_type)) return eTEAMFLAG::INDIVIDUAL;
  return fighter.pos % 2 ? eTEAMFLAG::BLUETEAM : eTEAMFLAG::REDTEAM;
}
bool Match::AreEnemies(const Fighter& one, const Fighter& other) const {
  return SideOf(one) == eTEAMFLAG::INDIVIDUAL || SideOf(one) != SideOf(other);
}
int Match::Living(eTEAMFLAG side) const {
  return int(std::count_if(fighters.begin(), fighters.end(), [&](auto& one) {
    return one.second.IsThere() && one.second.health > 0 && SideOf(one.second) == side;
  }));
}

bool Match::HasOpponents() const {
  const Fighter* first = nullptr;
  for (auto& [user, fighter] : fighters) {
    if (fighter.watches) continue;
    if (first && AreEnemies(*first, fighter)) return true;
    first = &fighter;
  }
  return false;
}

// --- bots

const Weapon* WeaponOf(const Account& account, const Goods& goods) {
  const XQ_ITEM* item =
      account.wares.wares.empty() ? nullptr : account.FindItem(account.wares.wares[0].iware[XQ_WARE::Main]);
  return item ? goods.FindWeapon(item->itemcode) : nullptr;
}

std::set<std::string> ArmsOf(const Account& account, const Goods& goods) {
  std::set<std::string> arms;
  for (const XQ_WARE& ware : account.wares.wares)
    for (int32_t serial : ware.iware) {
      const XQ_ITEM* item = serial ? account.FindItem(serial) : nullptr;
      const Weapon* weapon = item ? goods.FindWeapon(item->itemcode) : nullptr;
      if (weapon) arms.insert(weapon->name);
    }
  return arms;
}

void Match::Expect(const XQ_GAMEROOM_USERINFO& member) {
  Fighter& fighter = fighters[member.id];
  fighter.pos = member.pos;
  fighter.watches = room.Observes(member);
  if (!fighter.watches) clans[member.IsBlue()] = member.clan_name;
  const Player* player = server.FindPlayer(member.id);
  fighter.client = player && player->IsClient();
  if (player) fighter.arms = ArmsOf(*player->account, server.world.goods);
  if (player && player->FightsByHimself() && !fighter.watches && !ways.IsEmpty())
    fighter.own = std::make_unique<BotFighter>(ways, member.id, WeaponOf(*player->account, server.world.goods),
                                               SkillOf(member.id),
                                               [this, user = member.id](const Packet& packet) { Take(user, packet); });
  PutAt(member.id, fighter, fighter.pos);
}

// There are better and worse ones. Where each fights alone they are easier, since a person then has no friends.
BotSkill Match::SkillOf(uint16_t bot) const {
  const float level = rivals * (IsIndividual(room.state.room_type) ? .85f : 1);
  return {(.16f + .05f * float(bot % 5)) * level, .7f / std::sqrt(level)};
}

// So that a person wins about as often as he loses, whatever he can.
void Match::Learn(float much, const std::function<bool(const Fighter&)>& hasWon) {
  for (auto& [user, fighter] : fighters) {
    Player* player = server.FindPlayer(user);
    if (!player || player->FightsByHimself() || fighter.watches) continue;
    float& level = player->account->rivals;
    level = std::clamp(hasWon(fighter) ? level * much : level / much, .2f, 3.f);
  }
}

void Match::PutAt(uint16_t user, Fighter& fighter, size_t spawn) {
  const glm::vec3 at = Beginning(fighter, spawn);
  fighter.fell = fighter.seen.at;
  fighter.begins = at;
  fighter.seen = {user, at, ways.IsEmpty() ? 0 : ways.Nearest(at), false};
  if (fighter.own) fighter.own->Spawn(at);
}

glm::vec3 Match::Beginning(const Fighter& fighter, size_t spawn) const {
  const eTEAMFLAG side = SideOf(fighter);
  if (side == eTEAMFLAG::INDIVIDUAL) return ways.Begin(Ways::Alone, spawn);
  return ways.Begin(IsBlue(side) ? Ways::Blue : Ways::Red, fighter.pos / 2);
}

void Match::LiveOwn() {
  for (auto& [user, fighter] : fighters) {
    if (!fighter.own || fighter.health <= 0 || phase != Phase::Fight) continue;
    std::vector<BotFighter::Enemy> enemies;
    for (auto& [other, one] : fighters)
      if (other != user && one.health > 0 && AreEnemies(fighter, one) && one.IsThere()) {
        enemies.push_back(one.seen);
        enemies.back().isHidden = IsSmokeBetween(fighter.own->At(), one.seen.at);
      }
    if (!fighter.own->IsSent()) GiveErrand(user, fighter);
    fighter.own->Live(enemies, float(secondsBetweenMoves));
  }
}

bool Match::IsSmokeBetween(glm::vec3 one, glm::vec3 other) const {
  constexpr float thick = 2.5f;  // metres from its middle
  const glm::vec3 way = other - one;
  const float length = std::max(glm::dot(way, way), .01f);
  return std::any_of(smokes.begin(), smokes.end(), [&](const Smoke& smoke) {
    const float along = std::clamp(glm::dot(smoke.at - one, way) / length, 0.f, 1.f);
    return smoke.ends > Now() && glm::distance(one + way * along, smoke.at) < thick;
  });
}

// --- coming and going

void Match::Enter(uint16_t user, Tell tell) {
  Fighter& fighter = fighters[user];
  fighter.tell = std::move(tell);
  fighter.tell(Pack(EnterAck{user}));
  const Packet& news = ofTheMission.packet;  // he may have missed it in a silence
  if (fighter.loaded && phase == Phase::Fight && !news.payload.empty()) fighter.tell(news);
}

void Match::Loaded(Player& player) {
  if (!Expects(player.id)) return player.Send(EndDataLoadingAck{1});
  Fighter& fighter = fighters[player.id];
  if (std::exchange(fighter.loaded, true)) return;
  if (waitsSince == 0) waitsSince = Now();
  if (phase == Phase::Loading) return;
  player.Send(EndDataLoadingAck{0});
  for (Player* other : server.players)
    if (other != &player && other->room == &room && room.Plays(other->id))
      other->Send(IntrusionUserSerialNotice{player.id, fighter.pos});
  fighter.health = HasRounds(room.state.room_type) ? 0 : wholeHealth;  // he waits for the next round
  fighter.since = Now();
  fighter.newcomer = 2;
  fighter.isNewUntil = Now() + 10;
  if (phase == Phase::Fight && fighter.tell) fighter.tell(Pack(TimerAck{float(clockEnds - Now())}));
}

// The captain's client tells it, too, but that may be lost, and not every captain is a client.
void Match::TellHowItStands(uint16_t newcomer) {
  const Tell& tell = fighters.at(newcomer).tell;
  if (!tell || phase != Phase::Fight) return;
  AllAround::UserDataForNewUser state{newcomer, float(clockEnds - Now())};
  for (auto& [user, one] : fighters)
    if (user != newcomer && !one.watches)
      state.users.push_back({user, one.health, one.seen.at, one.kills, one.deaths, one.slot});
  tell(Pack(AllAroundAck{{std::move(state)}}));
  for (auto& [user, one] : fighters)
    if (!one.stance.packet.payload.empty()) tell(one.stance.packet);
  if (HasTeams(room.state.room_type))
    tell(Pack(AllAroundAck{{AllAround::TeamWinDataForNewUser{newcomer, scores[1], scores[0]}}}));
  if (!ofTheMission.packet.payload.empty()) tell(ofTheMission.packet);
}

void Match::Leave(uint16_t user) {
  auto found = fighters.find(user);
  if (found == fighters.end()) return;
  if (carrier == user) DropLoot(found->second.seen.at);
  if (phase == Phase::Fight || phase == Phase::Pause) CountDeeds(user, found->second, false);
  if (phase == Phase::Fight || phase == Phase::Pause)
    CountFor(clans[IsBlue(SideOf(found->second))], user, found->second, false);
  fighters.erase(found);
  TellAll(ExitDuringPlayAck{{user}});
  if (phase == Phase::Loading) return;
  if (!HasOpponents()) return End();  // whoever is left has won
  if (phase == Phase::Fight && HasRounds(room.state.room_type)) EndRoundIfDecided();
}

// --- time

bool Match::IsComplete() const {
  return std::all_of(fighters.begin(), fighters.end(),
                     [](auto& one) { return one.second.loaded || !one.second.client; });
}

void Match::Live() {
  const double now = Now();
  if (room.status == Room_Info::Waiting && endedAt == 0) {
    phase = Phase::Over;
    endedAt = now;
  }
  if (now >= asked + secondsBetweenQuestions) {
    asked = now;
    TellAll(AliveCheckAck{});
    for (auto& [user, fighter] : fighters) {
      Remind(user, fighter);
      if (fighter.newcomer > 0) {
        --fighter.newcomer;
        TellHowItStands(user);
      }
    }
    if (phase == Phase::Fight) TellAgain(ofTheMission);
  }
  if (phase == Phase::Loading) {
    if (IsComplete() || (waitsSince > 0 && now >= waitsSince + secondsToWait)) Begin();
  } else if (phase == Phase::Pause && now >= nextRound) {
    StartRound();
  } else if (phase == Phase::Fight) {
    std::vector<uint16_t> due;
    for (auto& [user, fighter] : fighters)
      if (fighter.revives && now >= fighter.revives) due.push_back(user);
    if (!due.empty()) Spawn(due);
    LiveOwn();
    if (charged && now >= explodes) {
      charged = 0;
      TellAll(MissionObjExplosionAck{});
      EndRound(eTEAMFLAG::REDTEAM);
    }
    if (now >= clockEnds && !charged) TimeIsUp();
  }
}

// Datagrams may be lost, and the last word about somebody is not followed by another one.
void Match::Remind(uint16_t user, Fighter& fighter) {
  constexpr double quiet = .3;
  TellAgain(fighter.stance);
  if (fighter.reminders == 0 || Now() < fighter.movedAt + quiet) return;
  --fighter.reminders;
  if (!fighter.moved.payload.empty()) TellAll(fighter.moved);
  if (fighter.health > 0 && fighter.health < wholeHealth) TellAll(DamageAck{{0, user, fighter.health, ""}});
}

void Match::TellNews(News& news, const Packet& packet) {
  news = {packet, mostReminders};
  TellAll(packet);
}
void Match::TellOfTheMission(const Packet& packet) {
  TellNews(ofTheMission, packet);
  for (auto& [user, fighter] : fighters)
    if (fighter.own) fighter.own->Send({});  // there is something else to do now
}
void Match::TellAgain(News& news) {
  if (news.timesLeft == 0) return;
  --news.timesLeft;
  TellAll(news.packet);
}

void Match::StartClock() {
  const float time = SecondsToPlay(room.state.room_type);
  clockEnds = Now() + time;
  TellAll(TimerAck{time});
}
void Match::TimeIsUp() {
  using enum eTEAMFLAG;
  if (!HasRounds(room.state.room_type)) return End();
  if (ways.FindGoal(Ways::Goal::Boat, 0)) TellAll(AllAroundAck{{AllAround::EscapeDataResult{false}}});
  const bool wasRedsTask = HasMission(room.state.room_type);
  EndRound(!wasRedsTask && Living(REDTEAM) > Living(BLUETEAM) ? REDTEAM : BLUETEAM);
}

// --- rounds

bool Match::IsBest(const Fighter& one) const {
  if (CountsPoints(room.state.room_type)) return scores[IsBlue(SideOf(one))] > scores[!IsBlue(SideOf(one))];
  return std::all_of(fighters.begin(), fighters.end(), [&](auto& other) { return other.second.kills <= one.kills; });
}

void Match::Begin() {
  phase = Phase::Fight;
  for (auto& [user, fighter] : fighters) fighter.lives = Now();
  if (const Ways::Goal* loot = ways.FindGoal(Ways::Goal::Loot, 1)) lootAt = loot->at;
  BeginMatch(server, room);
  TellOfGame(GameStartNotice{});
  StartClock();
}

void Match::Spawn(const std::vector<uint16_t>& users) {
  constexpr int spawns = 16;
  UserReviveNotice notice;
  for (uint16_t user : users) {
    Fighter& fighter = fighters.at(user);
    fighter.health = wholeHealth;
    fighter.revives = 0;
    fighter.stance = {};  // he stands
    fighter.lives = Now();
    const int spawn = HasTeams(room.state.room_type) ? fighter.pos : (fighter.pos + 5 * (fighter.deaths + 1)) % spawns;
    notice.users.push_back({user, fighter.set, uint8_t(spawn)});
    PutAt(user, fighter, size_t(spawn));
  }
  TellOfGame(notice);
}

void Match::StartRound() {
  phase = Phase::Fight;
  charged = carrier = 0;
  ofTheMission = {};
  if (const Ways::Goal* loot = ways.FindGoal(Ways::Goal::Loot, 1)) lootAt = loot->at;
  TellOfGame(RoundStartNotice{});
  std::vector<uint16_t> everybody;
  for (auto& [user, fighter] : fighters)
    if (!fighter.watches) everybody.push_back(user);
  Spawn(everybody);
  StartClock();
}

void Match::EndRoundIfDecided() {
  using enum eTEAMFLAG;
  if (!Living(BLUETEAM)) return EndRound(REDTEAM);
  if (!Living(REDTEAM) && !charged) EndRound(BLUETEAM);  // a charge that ticks can still win it
}

void Match::EndRound(eTEAMFLAG winner) {
  if (phase != Phase::Fight) return;
  phase = Phase::Pause;
  nextRound = Now() + pauseBetweenRounds;
  TellOfGame(EndGameRoundReq{winner});
  Learn(afterRound, [&](const Fighter& one) { return SideOf(one) == winner; });
  if (++scores[IsBlue(winner)] >= room.state.condition) End();
}

void Match::End() {
  if (std::exchange(phase, Phase::Over) == Phase::Over) return;
  for (auto& [user, fighter] : fighters) {
    CountDeeds(user, fighter, true);
    Player* player = server.FindPlayer(user);
    if (player && !fighter.watches && (fighter.loaded || fighter.own))
      player->account->unpaid = ResultOf(fighter, *player->account);
  }
  if (IsForClans(room.state.room_type)) CountClans();
  CountOwn();
  if (!HasRounds(room.state.room_type)) Learn(afterMatch, [this](const Fighter& one) { return IsBest(one); });
  EndMatch(server, room);
}

void Match::CountDeeds(uint16_t user, const Fighter& fighter, bool stayed) {
  Player* player = fighter.watches || !fighter.loaded ? nullptr : server.FindPlayer(user);
  if (player)
    CountMatch(*player,
               {int32_t(Now() - fighter.since), fighter.kills, int32_t(fighter.forClan.headshotKills), stayed});
}

bool Match::HasWon(const Fighter& one) const {
  const bool blue = IsBlue(SideOf(one));
  return HasRounds(room.state.room_type) ? scores[blue] > scores[!blue] : IsBest(one);
}

// The most is what he would get as the best of all. Clients have their own counts of players, rounds and seconds, which
// differ a little.
MatchResult Match::ResultOf(const Fighter& fighter, const Account& account) const {
  const auto had = [&](uint32_t item) { return FindBy(account.webItems.items, &XQ_WEBITEM_DATA::item_code, item); };
  constexpr int many = 8;
  constexpr float forClothes = 100;  // percent
  const int rounds = scores[0] + scores[1];
  Merits best{.mode = room.state.room_type,
              .players = many,
              .kills = fighter.kills,
              .roundWins = rounds,
              .missions = rounds,
              .rank = 1,
              .round = rounds + 1,
              .pointUp = had(WebItem::DoublePoints) != nullptr,
              .doubleUp = had(WebItem::DoubleUp) != nullptr,
              .addPoint = forClothes};
  Reward most = RewardFor(best);
  best.players = std::max(many, int(fighters.size()));
  const Reward ofAll = RewardFor(best);
  most = {std::max(most.point, ofAll.point), std::max(most.SP, ofAll.SP)};
  return {HasWon(fighter), fighter.kills, fighter.deaths, int32_t(fighter.forClan.headshotKills), most};
}

// Clients tell their results themselves.
void Match::CountOwn() {
  constexpr int32_t forPlaying = 30, forKill = 30;
  for (auto& [user, fighter] : fighters) {
    Player* player = server.FindPlayer(user);
    if (!player || !player->FightsByHimself() || fighter.watches) continue;
    server.Ask(*player, SaveGamePointInDbReq{.character = player->account->user.fg_usn,
                                             .roundWins = HasWon(fighter),
                                             .kills = int16_t(fighter.kills),
                                             .deaths = int16_t(fighter.deaths),
                                             .checkConstant = forPlaying + forKill * fighter.kills,
                                             .headshotKills = uint8_t(fighter.forClan.headshotKills)});
  }
}

// Each side is a clan; who is left alone has won.
void Match::CountClans() {
  const auto isThere = [this](eTEAMFLAG side) {
    return std::any_of(fighters.begin(), fighters.end(), [&](auto& one) { return SideOf(one.second) == side; });
  };
  using enum eTEAMFLAG;
  if (scores[0] == scores[1] && isThere(REDTEAM) && isThere(BLUETEAM)) return;
  const bool blueWins = !isThere(REDTEAM) || (isThere(BLUETEAM) && scores[1] > scores[0]);
  CountForClans(server.world, clans[blueWins], clans[!blueWins]);
  for (auto& [user, fighter] : fighters) {
    const bool blue = IsBlue(SideOf(fighter));
    CountFor(clans[blue], user, fighter, blue == blueWins);
  }
}
// Who leaves has lost.
void Match::CountFor(const std::string& clan, uint16_t user, Fighter& fighter, bool hasWon) {
  Player* player = fighter.watches || !IsForClans(room.state.room_type) ? nullptr : server.FindPlayer(user);
  if (!player || player->account->clan.clan_name != clan) return;  // it let him go meanwhile
  ++(hasWon ? fighter.forClan.wins : fighter.forClan.losses);
  fighter.forClan.deaths = uint32_t(fighter.deaths);
  CountForClan(*player, fighter.forClan);
}

bool Match::IsForgotten() const {
  constexpr double lastWords = 4;  // seconds
  return endedAt > 0 && Now() > endedAt + lastWords;
}

// --- harm

int Match::Harm(uint16_t by, uint16_t victim, int damage, const std::string& weapon, bool head) {
  auto found = fighters.find(victim);
  if (found == fighters.end()) return 0;
  if (found->second.watches || phase != Phase::Fight) return found->second.health;
  int& health = found->second.health;
  if (health > 0 && damage > 0) {
    health = std::max(health - std::min(damage, wholeHealth), 0);
    found->second.reminders = mostReminders;
    if (health == 0) fallen.push_back({by, victim, weapon, head});
  }
  return health;
}

// Clients must know of the hit before they hear of the death: it throws the body back.
void Match::TellHarm(const auto& told) {
  TellAll(told);
  if (fallen.empty()) return;
  const uint16_t by = fallen[0].killer;
  for (KillInfoAck& kill : std::exchange(fallen, {})) Kill(kill);
  if (HasRounds(room.state.room_type)) return EndRoundIfDecided();
  const Fighter& killer = fighters[by];
  const int reached = CountsPoints(room.state.room_type) ? scores[IsBlue(SideOf(killer))] : killer.kills;
  if (reached >= room.state.condition) End();
}
void Match::Kill(KillInfoAck& news) {
  Fighter &killer = fighters[news.killer], &dead = fighters.at(news.dead);
  const bool enemy = news.killer != news.dead && AreEnemies(killer, dead);
  ++dead.deaths;
  if (carrier == news.dead) DropLoot(dead.seen.at);
  if (enemy) killer.kills++;
  if (enemy) CountKill(server.world.goods.FindNamedWeapon(news.weapon), news.headshot, killer.forClan);
  news.kills = killer.kills;
  TellAll(news);
  TellOfGame(UserDeadNotice{news});
  if (HasRounds(room.state.room_type)) return;
  dead.revives = Now() + secondsToRevive;
  if (enemy && CountsPoints(room.state.room_type)) scores[IsBlue(SideOf(killer))] += pointsOfAKill;
}

void Match::Judge(uint16_t user, const FireReq& shot) {
  const Fighter& fighter = fighters.at(user);
  if (!CanHaveShot(fighters.at(user), shot)) return;
  FireAck told{shot};
  for (ShotHit& hit : told.hits)
    if (hit.victim) {
      const int harm = std::min(hit.value, MostHarm(fighter, shot, hit));
      hit.value = Harm(user, hit.victim, harm, shot.weapon, hit.head);
    }
  TellHarm(told);
}
void Match::Judge(uint16_t user, const BombReq& burst) {
  Fighter& fighter = fighters.at(user);
  if (!fighter.bursts.Take(1, Now())) return;
  BombAck told{burst};
  for (size_t i = 0; i < told.victims.size(); ++i) {
    const int harm = std::min(told.values[i], MostHarm(fighter, burst, told.victims[i]));
    told.values[i] = Harm(user, told.victims[i], harm, burst.weapon, false);
  }
  TellHarm(told);
  if (burst.type != int32_t(GrenadeType::Smoke)) return;
  constexpr double lasts = 12;  // seconds
  std::erase_if(smokes, [this](const Smoke& smoke) { return smoke.ends < Now(); });
  smokes.push_back({burst.at, Now() + lasts});
}
void Match::Judge(uint16_t user, const DamageReq& harm) {
  DamageAck told{harm};
  told.value = Harm(user, harm.victim, harm.value, harm.weapon, false);
  TellHarm(told);
}
void Match::DropLoot(glm::vec3 at) {
  carrier = 0;
  lootAt = at;
  TellOfTheMission(Pack(AllAroundAck{{AllAround::PlunderDataRun{false, 0, at}}}));
}
void Match::Judge(uint16_t user, const AllAroundReq& fact) {
  if (const auto* found = std::get_if<AllAround::PickUp>(&fact.fact)) fighters.at(user).arms.insert(found->weapon);
  if (const auto* loot = std::get_if<AllAround::PlunderDataRun>(&fact.fact)) {
    if (!loot->run) return DropLoot(loot->position);
    if (carrier) return;  // another one was quicker
    carrier = loot->user;
    return TellOfTheMission(Pack(AllAroundAck{fact}));
  }
  TellAll(AllAroundAck{fact});
  const auto* escape = std::get_if<AllAround::EscapeDataResult>(&fact.fact);
  const auto* plunder = std::get_if<AllAround::PlunderDataResult>(&fact.fact);
  if ((escape && escape->result) || (plunder && plunder->result)) EndRound(eTEAMFLAG::REDTEAM);
}

// --- what players tell

void Match::Take(uint16_t user, const Packet& packet) {
  auto found = fighters.find(user);
  if (found == fighters.end() || (phase == Phase::Over && packet.id != uint16_t(MoveReq::id))) return;
  Fighter& fighter = found->second;
  if (!CanBeTrue(user, fighter, packet)) return;
  const auto id = IngameProtocol(packet.id);
  switch (id) {
    case IngameProtocol::NG_PLAY_LATENCY_REQ:
      if (fighter.tell) fighter.tell(Pack(PlayLatencyAck{float(std::max(clockEnds - Now(), 0.0))}));
      return;
    case IngameProtocol::WeaponType:
      fighter.set = Unpack<WeaponTypeReq>(packet.payload).set;
      return;
    case IngameProtocol::EXIT_DURINGPLAY_REQ:
      return Leave(user);
    case IngameProtocol::Fire:
      return Judge(user, Unpack<FireReq>(packet.payload));
    case IngameProtocol::Bomb:
      return Judge(user, Unpack<BombReq>(packet.payload));
    case IngameProtocol::DAMAGE_REQ:
      return Judge(user, Unpack<DamageReq>(packet.payload));
    case IngameProtocol::NG_GAME_PROTOCOL_ALL_AROUND_REQ:
      return Judge(user, Unpack<AllAroundReq>(packet.payload));
    case IngameProtocol::MISSIONOBJ_INSTALL_REQ:
      if (phase != Phase::Fight || charged) return;
      charged = Unpack<MissionObjInstallReq>(packet.payload).area;
      explodes = Now() + secondsToExplode;
      break;
    case IngameProtocol::MISSIONOBJ_DISMANTLING_REQ:
    case IngameProtocol::MISSIONOBJ_EXPLOSION_REQ:
      if (!std::exchange(charged, 0)) return;
      break;
    case IngameProtocol::Move: {
      const MoveReq move = Unpack<MoveReq>(packet.payload);
      if (!CanHaveWalked(fighter, move.position)) return;
      fighter.seen = {user, move.position, ways.IsEmpty() ? 0 : ways.Nearest(move.position),
                      move.directionX != 0 || move.directionZ != 0, fighter.seen.ducks};
      break;
    }
    case IngameProtocol::Input: {
      const KeyEvent key = Unpack<InputReq>(packet.payload).key;
      if (key >= KeyEvent::Weapon1 && key <= KeyEvent::Weapon6)
        fighter.slot = int32_t(key) - int32_t(KeyEvent::Weapon1);
      break;
    }
    case IngameProtocol::Animation:
    case IngameProtocol::ThrowGrenade:
      break;
    case IngameProtocol::SitWalk:
      fighter.seen.ducks = Unpack<SitWalkReq>(packet.payload).sit;
      break;
    default:
      return;
  }
  constexpr uint16_t fromRequestToAnswer = 100;
  const Packet told{uint16_t(packet.id + fromRequestToAnswer), packet.payload};
  if (id == IngameProtocol::Move) {
    fighter.moved = told;
    fighter.movedAt = Now();
    fighter.reminders = mostReminders;
  }
  if (id == IngameProtocol::MISSIONOBJ_INSTALL_REQ) TellOfTheMission(told);
  else if (id == IngameProtocol::SitWalk) TellNews(fighter.stance, told);
  else TellAll(told);
  if (id == IngameProtocol::MISSIONOBJ_DISMANTLING_REQ) EndRound(eTEAMFLAG::BLUETEAM);
  if (id == IngameProtocol::MISSIONOBJ_EXPLOSION_REQ) EndRound(eTEAMFLAG::REDTEAM);
}

}  // namespace localserver
