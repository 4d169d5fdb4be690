// Starting or joining the room's match, and its results.
#include "game/common/data/csv_manager.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/network/game_net.h"
#include "game/common/platform/analytics.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/common/result_popups.h"
#include "game/lobby/rooms/enter_room_ui.h"
#include "game/lobby/rooms/texts.h"
#include "game/match/characters/faces.h"
#include "game/match/effects/effect.h"
#include "messages/battle_pass.h"
#include "messages/maps.h"
#include "messages/match_start.h"
#include "messages/rooms.h"

using enum EGameModeType;

namespace {
using UserInfo::Room;

// ---- starting a match, or joining a running one

bool OneObserves() {
  for (auto& [id, member] : Room().room_userdata)
    if (Room().IsObserverSlot(member.pos)) return Room().room_userdata.Size() == 2;
  return false;
}
void OnGameStart(const GameStartAck& reply) {
  if (reply.started) return;
  ShowResultText(Texts::matchNotStarted, reply.mode,
                 {{MODETYPE_SINGLE, OneObserves() ? Texts::tooFewBesidesObservers : Texts::tooFewPlayers},
                  {MODETYPE_SINGLE_SNIPERX, Texts::tooFewPlayers},
                  {MODETYPE_TRAINING, Texts::tooFewPlayers},
                  {MODETYPE_TEAM, Texts::notEveryoneReady},
                  {MODETYPE_TEAMSLAYER, Texts::notEveryoneReady},
                  {MODETYPE_TEAM_SNIPERX, Texts::teamsNeedMore},
                  {MODETYPE_CLAN, Texts::tryAgain},
                  {MODETYPE_CLAN_SNIPERX, Texts::tryAgain},
                  {MODETYPE_GUNBBANG_TEAM, Texts::tryAgain},
                  {MODETYPE_CTC, Texts::tryAgain},
                  {MODETYPE_CLAN_LADDER, Texts::tryAgain}});
}
void OnIntrusionMode(const IntrusionModeAck& reply) {
  if (reply.result == IntrusionModeAck::Joined) return Room().room_userdata.Clear();  // the match sends them again
  if (reply.result == IntrusionModeAck::TooLate) OpenTextUI(Texts::notice, Texts::tooLateToJoin);
}
void OnGameRoomStatus(const GameRoomStatusNotice& notice) {
  if (auto room = UIManager::GetOpen<Lobby_EnterRoomUI>(); room && notice.status)
    room->GameRoomStatus_Notice(notice.status);
}

// ---- data for the match

void OnMember(const UserDbInfoNotice& notice) {
  if (notice.member.nickname.empty()) return;  // the notice was cut off: all members have a nickname
  XQ_GAMEROOM_USERINFO& member = Room().room_userdata[notice.member.id];
  Update(member, notice);
  // After a quick match there was no list of members, which would contain this id.
  if (const auto force = CSVManager::Instance().Find(CSVList::Force, "UNIQUEID", std::to_string(member.country)))
    member.force_define_id = uint16_t(force->Int("DEFINEID"));
  const auto& worn = member.character_equip_itemcode;
  RememberFace(member.nickname, member.force_define_id, {worn.begin(), worn.end()});
  const std::string& captain = Room().quickmatch_captin_nick;
  if (!captain.empty()) member.captain = member.nickname == captain;
}
void OnWebItemList(const WebItemListNotice& notice) { Update(Room().room_userdata[notice.member.id], notice); }
void OnBuffItemList(const BuffItemListNotice& notice) {
  constexpr size_t maxBuffs = 10;
  XQ_GAMEROOM_USERINFO* member = Room().Find(notice.user);
  if (member)
    member->buffitem_define_id.assign(notice.buffs.begin(),
                                      notice.buffs.begin() + long(std::min(maxBuffs, notice.buffs.size())));
}
void OnUserReady(const UserReadyNotice& notice) {
  Room().map = notice.map;
  Room().room_type = notice.room_type;
  Room().condition = notice.condition;
  Room().autoFire = notice.autoFire;
  Room().teamswap = notice.teamswap;
  GameNet::Instance()->dedicate_server_ip = notice.address;
  GameNet::Instance()->dedicate_port = notice.port;
}

bool HasLeft() { return !Room().isquick_match && !Room().room_id; }
// Waits for outstanding replies, such as the one to a purchase, because nobody would handle them during the match.
// False if the player has left the room in the meantime.
RoutineOf<bool> WaitForReplies() {
  constexpr double timeout = 2;
  if (Expected::IsAnyAwaited()) {
    Spinner spinner;
    const double until = Time::now + timeout;
    // A reply may lead to another request.
    for (int quietFrames = 0; quietFrames < 2 && Time::now < until; co_await NextFrame())
      quietFrames = Expected::IsAnyAwaited() ? 0 : quietFrames + 1;
  }
  co_return !HasLeft() && !Expected::IsAwaited(LeaveRoomAck::id);
}
Routine LoadMap() {
  if (HasLeft()) co_return;  // checked first: the player may enter another room during the wait
  if (!co_await WaitForReplies()) co_return;
  const GameMap& map = MapOf(Room().map);
  Analytics::LogEvent(Room().isquick_match ? "custom_quick_match" : "custom_room_match");
  long scene = 0;
  TableOf(eSceneType{}).Find(map.scene, scene);
  LoadSceneManager::instance->LoadScene(eSceneType(scene), Effect::PreloadSounds());
  Analytics::LogEvent("custom_map", {{"mapname", map.analyticsName}});
}
void OnLoadMap(const DataLoadingStart&) { RunInLobby(LoadMap()); }

// ---- back in the room

void OnGameEnd(const GameEndAck&) {
  Room().room_status = Room_Info::Waiting;
  for (auto& [id, member] : Room().room_userdata) member.ready = StatusOnReturn(member);
  ShowRoom();
}
void OnUserRank(const UserRankNotice& notice) {
  for (auto& [id, member] : Room().room_userdata)
    if (member.pos == notice.pos) {
      member.rank = uint8_t(notice.rank);
      return ShowMembers();
    }
}
void OnPromotion(const IncreaseClassNotice& notice) {
  LobbyUserData& user = UserInfo::MutableUser();
  const int before = std::exchange(user.rank, notice.rank);
  ResultSetting_Rank(before, user.rank);
  for (auto& [id, member] : Room().room_userdata)
    if (member.nickname == user.nick) member.rank = uint8_t(notice.rank);
  ShowMembers();
  Send(PlatformBattlePassInfoReq{});  // a new rank may bring a reward
}
}  // namespace

const Handlers matchMemberHandlers(Handlers::Lobby | Handlers::Match,
                                   {On<OnMember>(), On<OnWebItemList>(), On<OnBuffItemList>()});
const Handlers matchStartHandlers = {
    On<OnGameStart>(), On<OnIntrusionMode>(), On<OnGameRoomStatus>(), On<OnUserReady>(),
    On<OnLoadMap>(),   On<OnGameEnd>(),       On<OnUserRank>(),       On<OnPromotion>(),
};
