/*
 * Drives the bots of a match: on every update each one learns which enemies it sees and who stands
 * close by, and in mission modes it gets a task at a goal of the navigation graph. Attack and
 * Defend choose that task from the state of the mission. What a bot does comes back as a packet
 * through `say`, the same way a client's message would. Smoke clouds are collected by AddSmoke and
 * only hide enemies from bots. The bots' strength is averaged from the players' accounts at
 * construction, so AdaptSkill, which changes those accounts, affects later matches and not this
 * one.
 */
#include "servers/match/match_bots.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <glm/geometric.hpp>
#include <numeric>

#include "messages/smoke.h"

namespace servers {

using Goal = NavigationGraph::Goal;

// Looks only at the first weapon set of the account. The result is null if there are no sets or
// FindItem finds nothing for the main weapon, so callers have to expect that.
const WeaponRow* WeaponOf(const Account& account, const Goods& goods) {
  const XQ_ITEM* item =
      account.wares.wares.empty() ? nullptr : account.FindItem(account.wares.wares[0].iware[XQ_WARE::Main]);
  return item ? goods.FindWeapon(item->itemcode) : nullptr;
}

MatchBots::MatchBots(MatchState& state, const Mission& mission, Say say)
    : state(state), mission(mission), say(std::move(say)) {
  // Only members who play with a client count. Levels of .8 and 1.2 give bots of level 1; without
  // any such player, botLevel keeps its default of 1.
  std::vector<float> levels;
  for (const XQ_GAMEROOM_USERINFO& member : state.room.state.members)
    if (const Player* player = state.server.FindPlayer(member.id); player && !player->FightsWithoutClient())
      levels.push_back(player->account->botLevel);
  if (!levels.empty()) botLevel = std::accumulate(levels.begin(), levels.end(), 0.f) / float(levels.size());
}

void MatchBots::AddBot(Fighter& fighter, const Account& account) {
  // Without navigation data the fighter gets no BotFighter, and Update then skips it.
  if (state.navigation.IsEmpty()) return;
  // The callback keeps a reference to the fighter, so the Fighter must stay at its address for as
  // long as its bot exists.
  fighter.bot = std::make_unique<BotFighter>(state.navigation, fighter.user,
                                             WeaponOf(account, state.server.shared.goods), SkillOf(fighter.user),
                                             [this, &fighter](const Packet& packet) { say(fighter, packet); });
  if (state.Mode() == EGameModeType::MODETYPE_EVENT) fighter.bot->UseOnlyGrenades();
  if (state.Mode() == EGameModeType::MODETYPE_SNIPER) fighter.bot->UseNoGrenades();
}

// Bots have different skills. In individual modes they are easier, because players have no team mates there.
BotSkill MatchBots::SkillOf(uint16_t bot) const {
  // The user number spreads the skill over five steps. At level 1 in a team mode, bot 7 has 7 % 5
  // = 2 and gets .16 + .10 = .26 and .7. In an individual mode the level is .85, which gives about
  // .22 and .76.
  const float level = botLevel * (IsIndividual(state.Mode()) ? .85f : 1);
  return {(.16f + .05f * float(bot % 5)) * level, .7f / std::sqrt(level)};
}

void MatchBots::AdaptSkill(float factor, const std::function<bool(const Fighter&)>& hasWon) {
  for (const Fighter& fighter : state.fighters) {
    Player* player = state.PlayerOf(fighter);
    if (!player || player->FightsWithoutClient() || fighter.isObserver) continue;
    float& level = player->account->botLevel;
    // With a factor of 1.1, a level of 1 becomes 1.1 after a victory and about .91 after a defeat.
    // The lower limit also keeps the level above zero, which SkillOf needs for its division by the
    // square root.
    level = std::clamp(hasWon(fighter) ? level * factor : level / factor, .2f, 3.f);
  }
}

// True if all players are dead until the next round and only bots are still fighting.
bool MatchBots::AreAllPlayersDead() const {
  if (!HasRounds(state.Mode())) return false;
  const auto fights = [](const Fighter& one) { return !one.bot && one.hasCharacter; };
  const auto lives = [&](const Fighter& one) { return fights(one) && one.health > 0; };
  // The first condition matters when only bots have characters: none_of alone would be true then,
  // and the bots would hurry from the start.
  return std::any_of(state.fighters.begin(), state.fighters.end(), fights) &&
         std::none_of(state.fighters.begin(), state.fighters.end(), lives);
}

void MatchBots::Update(float seconds) {
  const bool hurry = AreAllPlayersDead();
  for (Fighter& fighter : state.fighters) {
    if (!fighter.bot || state.phase != MatchState::Phase::Fight) continue;
    const std::vector<BotFighter::Enemy> enemies = EnemiesOf(fighter);
    // Comes before the health check, so that it also runs for dead bots.
    fighter.bot->UpdateGrenade(enemies, seconds);
    if (fighter.health <= 0) continue;
    // A task is chosen only while the bot has none, so a task under way isn't started anew several
    // times a second.
    if (!fighter.bot->IsSent() && HasMission(state.Mode()))
      state.SideOf(fighter) == eTEAMFLAG::REDTEAM ? Attack(fighter) : Defend(fighter);
    fighter.bot->SetHunting(hurry);
    fighter.bot->SetNearby(NearbyCharacters(fighter));
    fighter.bot->Update(enemies, seconds);
  }
}

// Counts team mates as well as enemies, since sides aren't checked.
std::vector<glm::vec3> MatchBots::NearbyCharacters(const Fighter& bot) const {
  constexpr float near = 3;  // metres
  std::vector<glm::vec3> places;
  for (const Fighter& one : state.fighters)
    if (&one != &bot && one.health > 0 && one.IsPresent() && glm::distance(one.body.at, bot.body.at) < near)
      places.push_back(one.body.at);
  return places;
}

std::vector<BotFighter::Enemy> MatchBots::EnemiesOf(const Fighter& bot) const {
  std::vector<BotFighter::Enemy> enemies;
  for (const Fighter& one : state.fighters) {
    if (&one == &bot || one.health <= 0 || !one.IsPresent() || !state.AreEnemies(bot, one)) continue;
    enemies.push_back(one.body);
    // Enemies behind smoke stay in the list and are only marked, so the bot still gets their
    // positions.
    enemies.back().isHidden = IsSmokeBetween(bot.bot->At(), one.body.at);
  }
  return enemies;
}

// --- smoke

void MatchBots::AddSmoke(glm::vec3 at) {
  constexpr double smokeSeconds = 12;
  // Old clouds are removed only when a new one appears. IsSmokeBetween therefore has to check the
  // end time itself.
  std::erase_if(smokes, [this](const Cloud& smoke) { return smoke.endsAt < state.Now(); });
  smokes.push_back({at, state.Now() + smokeSeconds});
}

bool MatchBots::IsSmokeBetween(glm::vec3 one, glm::vec3 other) const {
  return std::any_of(smokes.begin(), smokes.end(), [&](const Cloud& smoke) {
    return smoke.endsAt > state.Now() && SmokeBlocksView(smoke.at, one, other);
  });
}

// --- the side's mission

constexpr float plantSeconds = 4;  // seconds to plant or defuse; clients need as long

template <class Request>
void MatchBots::Send(Fighter& bot, glm::vec3 to, float seconds, const Request& request) {
  // The request is copied into the callback because that runs later, when this function's argument
  // may be gone.
  bot.bot->Send({to, seconds, [this, &bot, request] { say(bot, Pack(request)); }});
}

// Half of each side does the mission, and the others cover them.
bool MatchBots::IsOnMission(const Fighter& bot) const { return (bot.pos / 2 + Round()) % 2; }

void MatchBots::Attack(Fighter& bot) {
  const NavigationGraph& navigation = state.navigation;
  // Once the bomb is planted, all attackers guard it, including those who aren't on the mission
  // this round.
  if (mission.BombArea()) return bot.bot->Guard(navigation.FindGoal(Goal::Bomb, mission.BombArea())->at);
  // Pairs of positions take turns: 0, 1, 4 and 5 are on the mission in odd rounds, 2, 3, 6 and 7
  // in even ones.
  if (!IsOnMission(bot)) return;
  // Rounds 0 to 7 give the areas 1, 2, 2, 1, 2, 1, 1, 2.
  const int area = 1 + std::popcount(Round()) % 2;  // all go to the same area, in an order that players can't predict
  if (const Goal* bomb = navigation.FindGoal(Goal::Bomb, area))
    Send(bot, bomb->at, plantSeconds, MissionObjInstallReq{bot.user, area});
  if (const Goal* boat = navigation.FindGoal(Goal::Boat, 0))
    Send(bot, boat->at, 0, AllAroundReq{AllAround::EscapeDataResult{true}});
  if (const Goal* home = navigation.FindGoal(Goal::Loot, 2)) {
    // If somebody else is the carrier, neither this line nor the next applies, and the bot gets no
    // task here.
    if (mission.Carrier() == bot.user) Send(bot, home->at, 0, AllAroundReq{AllAround::PlunderDataResult{true}});
    if (!mission.Carrier()) Send(bot, mission.LootAt(), 0, AllAroundReq{AllAround::PlunderDataRun{true, bot.user}});
  }
}

void MatchBots::Defend(Fighter& bot) {
  const NavigationGraph& navigation = state.navigation;
  const int bombArea = mission.BombArea();
  // Before the bomb is planted, defenders split up by user number: even ones guard area 1, odd
  // ones area 2. Afterwards they all go to the planted bomb, since this comes before the
  // IsOnMission check.
  if (const Goal* bomb = navigation.FindGoal(Goal::Bomb, bombArea ? bombArea : 1 + bot.user % 2)) {
    if (!bombArea) return bot.bot->Guard(bomb->at);
    Send(bot, bomb->at, plantSeconds, MissionObjDismantlingReq{bot.user});
  }
  if (!IsOnMission(bot)) return;
  if (const Goal* boat = navigation.FindGoal(Goal::Boat, 0)) bot.bot->Guard(boat->at);
  if (navigation.FindGoal(Goal::Loot, 1)) bot.bot->Guard(mission.LootAt());
}

}  // namespace servers
