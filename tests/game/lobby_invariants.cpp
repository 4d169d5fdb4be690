#include "lobby_invariants.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <set>

#include "engine/ui/input_field.h"
#include "game/common/data/clan_data.h"
#include "game/common/data/user_info.h"
#include "game/lobby/common/screens.h"
#include "game/lobby/rooms/enter_room_ui.h"
#include "game/lobby/rooms/room_list_ui.h"
#include "game/start/home/experience_ui.h"
#include "messages/channels.h"
#include "servers/accounts/accounts.h"
#include "servers/base/json_text.h"
#include "servers/rooms/room.h"

struct EmbleUI;
struct InventoryUI;
struct LobbyClanUI;
struct Lobby_MainUI;

using namespace engine;
using UserInfo::User;

namespace {

// ---- screens

std::string HistoryProblem() {
  std::set<std::string> open, history;
  for (const auto& screen : UIManager::GetUIGroupList(eUIGroup::Lobby))
    if (screen->object().IsActive()) open.insert(screen->object().name);
  for (const ScreenName& name : UIManager::nowUI) history.insert(name.text);
  if (open == history) return "";
  return fmt::format("open are {}, but the way back has {}\n", fmt::join(open, ", "), fmt::join(history, ", "));
}
std::string BarProblem(const LobbyScreen& current) {
  const auto bar = UIManager::GetOpen<LobbyTopUI>();
  if (!bar) return "the bar is missing\n";
  const bool isHome = current.screen == ScreenOf<Lobby_MainUI>();
  std::string problems;
  for (const auto& [name, part, expected] : {std::tuple("menu at the bottom", bar->bottomMenu, isHome),
                                             {"money", bar->propertyBox, current.money},
                                             {"chat", bar->defultChattingBox, current.chat}})
    if (part->IsActive() != expected)
      problems += fmt::format("{} is {} above {}\n", name, expected ? "missing" : "shown", current.screen.text);
  return problems;
}
std::string CoveringProblem(const ScreenName& current) {
  const auto screen = UIManager::GetUI(current, false);
  if (!screen || !screen->object().IsActive()) return current.text + " isn't open\n";
  const Object* top = nullptr;
  for (const Object* sibling : screen->object().Parent()->Children())
    if (const auto ui = sibling->Get<UIBase>(); ui && sibling->IsActive() && ui->group == eUIGroup::Lobby)
      top = sibling;
  return top == &screen->object() ? "" : top->name + " covers " + current.text + "\n";
}
std::string PopupProblem() {
  const bool inRoom = UIManager::IsOpen<Lobby_EnterRoomUI>();
  std::string problems;
  for (const auto& [popup, belongsHere] : {std::pair("Popup_SelectMapUI", inRoom),
                                           {"Popup_InviteUI", inRoom},
                                           {"Popup_SelectForcedExitUI", inRoom},
                                           {"Popup_CreateRoomUI", !inRoom},
                                           {"Popup_RoomPasswordUI", !inRoom},
                                           {"Popup_InviteMessageUI", !inRoom},
                                           {"Popup_QuickStartUI", UserInfo::Room().isquick_match},
                                           {"Popup_Clan_Invite", !User().HasClan()}})
    if (!belongsHere && UIManager::IsOpen(ScreenName{popup})) problems += std::string(popup) + " is out of place\n";
  return problems;
}
std::string KeyboardProblem() {
  const auto field = InputField::Focused();
  return field && !field->object().IsShown() ? "a hidden field has the keyboard: " + field->object().name + "\n" : "";
}

// ---- servers

class Comparison {
 public:
  template <class OnClient, class OnServers>
  void Add(const std::string& what, const OnClient& client, const OnServers& servers) {
    const std::string one = servers::ToJson(client), other = servers::ToJson(servers);
    if (one == other) return;
    const size_t from = size_t(std::mismatch(one.begin(), one.end(), other.begin(), other.end()).first - one.begin());
    differences += fmt::format("{}: client {}, servers {}\n", what, Excerpt(one, from), Excerpt(other, from));
  }
  std::string differences;

 private:
  static std::string Excerpt(const std::string& text, size_t around) {
    constexpr size_t before = 60, size = 160;
    return text.substr(around > before ? around - before : 0, size);
  }
};

template <class Key, class Value>
std::map<Key, Value> Sorted(const OrderedMap<Key, Value>& map) {
  return {map.begin(), map.end()};
}
template <class Value, class Key>
std::map<Key, Value> SortedBy(Key Value::*key, const std::vector<Value>& list) {
  std::map<Key, Value> sorted;
  for (const Value& one : list) sorted[one.*key] = one;
  return sorted;
}

template <class Record, class Field>
std::vector<Field> FieldOf(Field Record::*field, const std::vector<Record>& list) {
  std::vector<Field> values;
  for (const Record& one : list) values.push_back(one.*field);
  return values;
}

void CompareAccount(Comparison& compared, const servers::Account& account) {
  const LobbyUserData& user = User();
  compared.Add("SP", user.salary, account.user.salary);
  compared.Add("cash", user.cash, account.user.cash);
  compared.Add("nickname", user.nick, account.user.nick);
  compared.Add("nickname's colour", user.color_codename, account.nameColour);
  compared.Add("rank", user.rank, account.user.rank);
  compared.Add("country", user.nCode, account.user.nCode);
  compared.Add("clan", user.clan_name, account.clan.clan_name);
  compared.Add("grade in the clan", std::max(GradeInClan::GRADE_AWAITER, user.clan_in_grade),
               std::max(GradeInClan::GRADE_AWAITER, account.clan.clan_in_grade));
  compared.Add("weapons and clothes", Sorted(user.xq_item), SortedBy(&XQ_ITEM::iasn, account.items.items));
  compared.Add("other items", Sorted(user.xq_webitem), SortedBy(&XQ_WEBITEM_DATA::item_code, account.webItems.items));
  compared.Add("letters", user.letters, account.mail.letters.size());
  compared.Add("friends", user.xq_friend.Size(), account.messenger.friends.size());
  compared.Add("friend requests", user.xq_request_friend.Size(), account.messenger.requests.size());
}
// These screens keep the player's choices until they close.
void CompareChoices(Comparison& compared, const servers::Account& account) {
  const LobbyUserData& user = User();
  if (!UIManager::IsOpen<EmbleUI>()) {
    compared.Add("emblem", user.current_emblem_define_id, account.emblems.current);
    compared.Add("title", user.current_title_define_id, account.titles.current);
  }
  if (!UIManager::IsOpen<InventoryUI>()) {
    compared.Add("clothes", FieldOf(&XQ_CHARACTER::equip_status, user.xq_character),
                 FieldOf(&XQ_CHARACTER::equip_status, account.characters.characters));
    compared.Add("main character", user.fg_usn, account.user.fg_usn);
    compared.Add("weapon sets", FieldOf(&XQ_WARE::iware, user.xq_ware), FieldOf(&XQ_WARE::iware, account.wares.wares));
    compared.Add("weapon set in use", user.weaponType, account.wareInUse);
  }
}

void CompareRoom(Comparison& compared, servers::Servers& servers, const std::string& account) {
  const auto [room, gameServer] = servers.WhereIs(account);
  const GameRoomData& known = UserInfo::Room();
  compared.Add("room", known.room_id, room);
  const auto real = servers.FindRoom(room, gameServer);
  if (!real || room != known.room_id || real->status != Room_Info::Waiting) return;
  auto members = Sorted(known.room_userdata), realMembers = SortedBy(&XQ_GAMEROOM_USERINFO::id, real->state.members);
  for (auto* list : {&members, &realMembers})
    for (auto& [id, member] : *list)
      if (member.captain) member.ready = StatusType::Ready;  // means nothing for the captain
  compared.Add("members", members, realMembers);
  compared.Add("mode", known.room_type, real->state.room_type);
  compared.Add("goal", known.condition, real->state.condition);
  compared.Add("map", known.map, real->state.map);
  compared.Add("team swap", known.teamswap, real->state.teamswap);
  compared.Add("joining late", known.intrude, real->state.intrude);
  compared.Add("automatic fire", known.autoFire, real->state.autoFire);
}
void CompareSeats(Comparison& compared) {
  const auto screen = UIManager::GetOpen<Lobby_EnterRoomUI>();
  compared.Add("room's screen is open", bool(screen), UserInfo::Room().room_id != 0 && !UserInfo::Room().isquick_match);
  if (!screen) return;
  std::map<uint16_t, size_t> shown, known;
  for (size_t seat = 0; seat < screen->slotList.size(); ++seat)
    if (const uint16_t user = screen->slotList[seat]->user) shown[user] = seat;
  for (const auto& [id, member] : UserInfo::Room().room_userdata) known[id] = member.pos;
  compared.Add("seats", shown, known);
}

void ComparePeople(Comparison& compared, servers::Servers& servers, const std::vector<std::string>& neighbours) {
  const bool showsClan = UIManager::IsOpen<LobbyClanUI>() && User().HasClan();
  for (const std::string& name : neighbours)
    servers.Change(name, [&](const servers::Account& neighbour) {
      compared.Add(name + " is a friend", User().xq_friend.Has(name),
                   Contains(neighbour.messenger.friends, User().my_usn));
      if (!showsClan) return;
      compared.Add(name + " is in the clan", UserInfo::Clan().clan_member.Has(name),
                   servers::HasClan(neighbour) && neighbour.clan.clan_name == User().clan_name);
    });
}

// The channel as a player who has just asked for it sees it.
template <class Reply, class Request>
Reply Ask(servers::Servers& servers, const std::string& player, const Request& request) {
  servers.TakeReceived(player);
  servers.Ask(player, request);
  for (const Packet& packet : servers.TakeReceived(player))
    if (packet.id == Reply::id) return Unpack<Reply>(packet.payload);
  return {};
}
std::map<std::string, uint16_t> LocationsOfOthers(const std::map<uint16_t, XQ_CHANNELUSER>& users) {
  std::map<std::string, uint16_t> rooms;
  for (const auto& [id, user] : users)
    if (id != User().id) rooms[user.nickname] = user.room_id;
  return rooms;
}
void CompareChannel(Comparison& compared, servers::Servers& servers, const std::string& neighbour) {
  const auto users = Ask<UserListInChannelAck>(servers, neighbour, UserListInChannelReq{User().my_channel, true}).users;
  if (!UIManager::IsOpen(ScreenName{"Popup_InviteUI"}))  // it loads another list
    compared.Add("players in the channel", LocationsOfOthers(Sorted(User().xq_channeluser)),
                 LocationsOfOthers(SortedBy(&XQ_CHANNELUSER::id, users)));
  if (ScreenHistory::Current() != ScreenOf<Lobby_WaitingRoomUI>()) return;
  std::map<uint16_t, Room_Info> shown;
  UIManager::GetUI<Lobby_WaitingRoomUI>(false)->object().Each<WaitingRoomOBJ>(
      [&](WaitingRoomOBJ& row) {
        if (row.info.room_id) shown[row.info.room_id] = row.info;
      },
      false);
  auto rooms = Ask<RoomListAck>(servers, neighbour, RoomListReq{}).rooms;
  std::erase_if(rooms, [](const Room_Info& room) { return room.room_name == Lobby_WaitingRoomUI::practiceRoom; });
  compared.Add("rooms", shown, SortedBy(&Room_Info::room_id, rooms));
}

}  // namespace

std::string ScreenProblems() {
  const ScreenName current = ScreenHistory::Current();
  const LobbyScreen* screen = FindLobbyScreen(current);
  if (!screen) return "unknown screen " + current.text + "\n";
  return HistoryProblem() + BarProblem(*screen) + CoveringProblem(current) + PopupProblem() + KeyboardProblem();
}

static std::vector<std::string> ShownTexts() {
  std::vector<std::string> all;
  World::Root().Each<Label>(
      [&](Label& label) {
        const bool isCounting = label.object().GetInAncestors<ExperienceUI>();  // when the player returns home
        if (!isCounting) all.push_back(label.object().name + ": " + label.text);
      },
      false);
  return all;
}
std::string OutdatedTexts() {
  const std::vector<std::string> before = ShownTexts();
  TLanguageManager::changed();
  const std::vector<std::string> after = ShownTexts();
  std::string problems;
  for (size_t i = 0; i < std::min(before.size(), after.size()); ++i)
    if (before[i] != after[i]) problems += fmt::format("outdated text {}, now {}\n", before[i], after[i]);
  if (before.size() != after.size()) problems += fmt::format("{} texts, now {}\n", before.size(), after.size());
  return problems;
}

std::string RoomDifference(servers::Servers& servers, const std::string& account) {
  Comparison compared;
  compared.Add("room", UserInfo::Room().room_id, servers.WhereIs(account).room);
  return compared.differences;
}
std::string Differences(servers::Servers& servers, const std::string& account,
                        const std::vector<std::string>& neighbours) {
  Comparison compared;
  servers.Change(account, [&](const servers::Account& there) {
    CompareAccount(compared, there);
    CompareChoices(compared, there);
  });
  CompareRoom(compared, servers, account);
  CompareSeats(compared);
  ComparePeople(compared, servers, neighbours);
  const bool isNeighbourThere = User().my_server == 0 && User().my_channel_type != CHANNEL_TYPE::CT_CLAN_CHANNEL;
  if (isNeighbourThere) CompareChannel(compared, servers, neighbours[0]);
  return compared.differences;
}
