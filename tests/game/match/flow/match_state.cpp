#include "match_state.h"

#include "game/common/data/user_info.h"
#include "game/common/scenes/util.h"
#include "game/match/characters/player_sit.h"
#include "game/match/flow/ingame.h"
#include "game/match/missions/mission.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/inventory.h"
#include "servers/accounts/accounts.h"
#include "servers/base/json_text.h"
#include "servers/match/match.h"
#include "servers/rooms/room.h"

using namespace engine;

namespace {

struct PlayerState {
  int side = 0, health = 0, kills = 0, deaths = 0, weapon = 0;
  bool sits = false;
  FIELDS(side, health, kills, deaths, weapon, sits)
};
struct Score {
  int red = 0, blue = 0;
  std::map<uint16_t, PlayerState> players;
  FIELDS(red, blue, players)
};
struct Details {
  int round = 0;
  std::vector<std::string> goals;
  std::map<uint16_t, std::string> weapons;
  FIELDS(round, goals, weapons)
};
struct Possessions {
  int32_t sp = 0, points = 0, cash = 0;
  FIELDS(sp, points, cash)
};

// Has joined late and waits for the next round. Not everybody sees such players yet.
bool IsWaiting(int health, int deaths) { return health <= 0 && deaths == 0; }

std::vector<Ref<Character>> Fighters() {
  std::vector<Ref<Character>> all;
  for (const Ref<Character>& one : PoolingManager::Character.GetList())
    if (!one->isObserver && !IsWaiting(one->Status.Current.HP, one->PlayData.DeadCount)) all.push_back(one);
  return all;
}

std::string Describe(uint16_t room, int map, EGameModeType mode, const auto& members) {
  std::map<uint16_t, std::string> seats;
  for (const XQ_GAMEROOM_USERINFO& one : members)
    seats[one.id] = std::to_string(one.pos) + (one.captain ? " captain" : "");
  return fmt::format("room {}, map {}, {}, seats {}", room, map, NameOf(mode), servers::ToJson(seats));
}

}  // namespace

std::string ScoreOnClient() {
  Score score{Ingame::instance->TeamPlayInfo[eTEAMFLAG::REDTEAM], Ingame::instance->TeamPlayInfo[eTEAMFLAG::BLUETEAM]};
  for (const Ref<Character>& one : Fighters()) {
    const bool isAlive = one->Status.IsAlive();
    const Ref<Weapon> held = isAlive ? one->Inven->CurrentWeapon : nullptr;
    score.players[one->Id] = {int(one->GetTeamFlag()),
                              one->Status.Current.HP,
                              one->PlayData.KillCount,
                              one->PlayData.DeadCount,
                              held ? one->Inven->SlotOf(*held) : 0,
                              isAlive && one->_PlayerSit->IsSit};
  }
  return servers::ToJson(score);
}
std::string ScoreOnServers(const servers::Match& match) {
  const servers::MatchState& state = match.State();
  Score score{state.scores[0], state.scores[1]};
  for (const servers::Fighter& one : state.fighters) {
    if (!one.hasCharacter || IsWaiting(one.health, one.deaths)) continue;
    const bool isAlive = one.health > 0;
    score.players[one.user] = {
        int(state.SideOf(one)),         one.health, one.kills, one.deaths, isAlive ? one.weaponSlot : 0,
        isAlive && one.body.isCrouching};
  }
  return servers::ToJson(score);
}

std::string DetailsOnClient() {
  Details details;
  if (HasRounds(Util::CurrentGameMode)) details.round = Ingame::instance->CurrentRound;
  World::Scene()->Each<MissionItem>([&](const MissionItem& item) {
    if (item.planted && item.planted->IsShown()) details.goals.push_back(fmt::format("bomb in area {}", item.index));
    if (item._Type == MissionItem::Type::Plunder && item.object().IsShown())
      details.goals.push_back(item.index == 1 ? "loot" : "loot's destination");
  });
  for (const Ref<Character>& one : Fighters())
    if (one->Status.IsAlive() && one->Inven->CurrentWeapon)
      details.weapons[one->Id] = one->Inven->CurrentWeapon->OriginName;
  return servers::ToJson(details);
}

std::string PlacesOnClient() {
  Places places;
  for (const Ref<Character>& one : Fighters())
    if (const glm::vec3 at = one->object().Position(); one->Status.IsAlive()) places[one->Id] = {at.x, at.y, at.z};
  return servers::ToJson(places);
}
Places PlacesOnServers(const servers::Match& match) {
  Places places;
  for (const servers::Fighter& one : match.State().fighters)
    places[one.user] = {one.body.at.x, one.body.at.y, one.body.at.z};
  return places;
}

std::string RoomOnClient() {
  const GameRoomData& room = UserInfo::Room();
  std::vector<XQ_GAMEROOM_USERINFO> members;
  for (auto& [id, member] : room.room_userdata) members.push_back(member);
  return Describe(room.room_id, room.map, room.room_type, members);
}
std::string RoomOnServers(const servers::Room& room) {
  return Describe(room.id, room.state.map, room.state.room_type, room.state.members);
}

std::string AccountOnClient() {
  const LobbyUserData& user = UserInfo::User();
  return servers::ToJson(Possessions{user.salary, user.MainCharacter()->exp, user.cash});
}
std::string AccountOnServers(const servers::Account& account) {
  return servers::ToJson(Possessions{account.user.salary, account.MainCharacter()->exp, account.user.cash});
}
