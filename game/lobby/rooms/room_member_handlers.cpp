// Changes to the members of the player's room. Handlers update the room's record first, then the screen.
#include "game/common/data/user_info.h"
#include "game/common/network/handlers.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/rooms/enter_room_ui.h"
#include "game/lobby/rooms/texts.h"
#include "game/match/characters/faces.h"
#include "messages/account.h"
#include "messages/match_start.h"
#include "messages/rooms.h"

namespace {
using UserInfo::Room;
uint16_t MyId() { return UserInfo::User().id; }

void OnEnterRoom(const EnterRoomNotice& notice) {
  RememberFace(notice.member);
  Room().room_userdata[notice.member.id] = notice.member;
  ShowMembers();
}
void OnLeaveRoom(const LeaveRoomNotice& notice) {
  if (Room().room_userdata.Remove(notice.user)) ShowMembers();
}
template <class Change>
void ChangeMember(uint16_t user, Change change) {
  XQ_GAMEROOM_USERINFO* member = Room().Find(user);
  if (!member) return;
  change(*member);
  ShowMembers();
}

void BlockStart() {
  if (auto room = UIManager::GetOpen<Lobby_EnterRoomUI>()) room->BlockStart();
}

void OnSeat(const UserLocationAck& reply) {
  if (reply.result != UserLocationAck::Seated) {
    if (!UIManager::IsOpen<Lobby_EnterRoomUI>()) return;  // the match began just before the press
    return OpenTextUI(Texts::notice, Texts::seatTaken);
  }
  ChangeMember(reply.user, [&](auto& member) { member.pos = reply.pos; });
}
void OnCaptain(const ChangeOrderNotice& notice) {
  if (!Room().Find(notice.user)) return;  // otherwise there would be no captain at all
  for (auto& [id, member] : Room().room_userdata) member.captain = id == notice.user;
  Room().Find(notice.user)->team_viproom = notice.superOrder;
  ShowRoom();
  if (notice.user != MyId()) return;
  BlockStart();
  if (auto room = UIManager::GetOpen<Lobby_EnterRoomUI>()) room->EnsurePlayableMap();
}
void OnTeams(const PlatformClanTeamAllChangeNotice& notice) {
  for (const MemberSeat& seat : notice.seats)
    if (XQ_GAMEROOM_USERINFO* member = Room().Find(seat.user)) member->pos = seat.pos;
  ShowMembers();
}

void OnOwnReady(const GameReadyAck& reply) {
  if (XQ_GAMEROOM_USERINFO* me = Room().Find(MyId())) me->ready = reply.status;
  if (auto room = UIManager::GetUI<Lobby_EnterRoomUI>(false)) room->ReadyAnswered();
  ShowMembers();
}
void OnReady(const GameReadyNotice& notice) {
  ChangeMember(notice.user, [&](auto& member) { member.ready = notice.status; });
  if (notice.status != StatusType::Ready && Util::IsCaptain(MyId())) BlockStart();
}
void OnStates(const AllUserStateNotice& notice) {
  for (const MemberState& state : notice.states)
    if (XQ_GAMEROOM_USERINFO* member = Room().Find(state.user)) member->ready = state.status;
  ShowMembers();
}
void OnLoading(const ClientLoadingNotice& notice) {
  ChangeMember(notice.user, [&](auto& member) {
    member.client_loading = notice.loading;
    if (notice.loading) member.ready = StatusOnReturn(member);
  });
}

void OnEmblem(const ChangeMainEmblemNotice& notice) {
  ChangeMember(notice.user, [&](auto& member) {
    member.emblem_id = notice.emblem;
    member.title_id = notice.title;
    member.emblem_effect = notice.emblemEffect;
  });
}
void OnNickname(const PlatformChangeNicknameNotice& notice) {
  ChangeMember(notice.user, [&](auto& member) {
    RenameFace(member.nickname, notice.nickname);
    member.nickname = notice.nickname;
  });
}
void OnNicknameColour(const PlatformChangeNicknameColorNotice& notice) {
  ChangeMember(notice.user, [&](auto& member) { member.color_nickname = notice.color; });
}
void OnCountry(const PlatformUpdateCountryCodeNotice& notice) {
  if (notice.user == MyId()) UserInfo::MutableUser().nCode = notice.nCode;
  ChangeMember(notice.user, [&](auto& member) { member.nCode = notice.nCode; });
}
}  // namespace

const Handlers roomMemberHandlers(Handlers::Lobby | Handlers::Match,
                                  {On<OnEnterRoom>(), On<OnSeat>(), On<OnTeams>(), On<OnOwnReady>(), On<OnReady>(),
                                   On<OnStates>(), On<OnLoading>(), On<OnEmblem>(), On<OnNickname>(),
                                   On<OnNicknameColour>(), On<OnCountry>()});
const Handlers roomOrderHandlers = {On<OnLeaveRoom>(), On<OnCaptain>()};
