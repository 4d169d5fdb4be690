#include "game/lobby/rooms/enter_room_ui.h"

#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/scenes/util.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/people/profile.h"
#include "game/lobby/rooms/invite_popups.h"
#include "game/lobby/rooms/room_popups.h"
#include "game/lobby/rooms/start_rules.h"
#include "game/lobby/rooms/texts.h"
#include "messages/channels.h"
#include "messages/match_start.h"

COMPONENT(Lobby_EnterRoomUI, UIBase, slotList, teamBG, seats, ObserverBack, roomName, startText, gameRoomMode,
          waitForCaptain, startButton, readyButton, cancelReadyButton, kickButton, inviteButton, teamChangeButton,
          OnClick_Ready, GameServer_GameStart_Req, OnClick_Kick_User, OnClick_Invite_Req, OnClick_InventoryGo,
          OnClick_ClanTeamChange)

namespace {
constexpr double timeout = 10;  // seconds; for a reply that unlocks a button

using UserInfo::Room;
uint16_t MyId() { return UserInfo::User().id; }
bool AmCaptain() { return Util::IsCaptain(MyId()); }
bool IsTraining() { return Room().room_type == EGameModeType::MODETYPE_TRAINING; }
}  // namespace

// ---- opening and closing

void Lobby_EnterRoomUI::OnCreate() {
  TLanguageManager::changed.Add(this, [this] { ShowRoom(); });
}
void Lobby_EnterRoomUI::OnOpen() {
  selectuser_id = 0;
  readyAskedAt = 0;
  const bool isBackFromMatch = Room().success_played_game;
  if (XQ_GAMEROOM_USERINFO* me = isBackFromMatch ? Room().Find(MyId()) : nullptr) {
    Send(EndClientLoadingReq{});
    Room().success_played_game = false;
    me->ready = StatusOnReturn(*me);  // the server only notifies the others
  }
  changingTeams.Stop();
  teamChangeButton->SetInteractable(true);
  ShowRoom();
  BlockStart();
  if (IsTraining() && AmCaptain() && !isBackFromMatch) Send(ChangeVictoryConditionReq{10});
  if (!IsTraining()) Send(UserListInChannelReq{UserInfo::User().my_channel, true});
  EnsurePlayableMap();
}
void Lobby_EnterRoomUI::EnsurePlayableMap() {
  const bool event = Room().room_type == EGameModeType::MODETYPE_EVENT;
  if (!IsPlayedOn(Room().room_type, Room().map) && (AmCaptain() || !event))
    Send(ChangeGameMapReq{DefaultMap(Room().room_type)});
}
void Lobby_EnterRoomUI::OnClose() {
  if (!object().IsActive()) return;
  Room().Init();
  UIBase::OnClose();
  auto bar = UIManager::GetUI<LobbyTopUI>(true);
  bar->LeaveEnterRoom();
  bar->OnClick_GotoWaitingRoom();
}

// ---- display

void Lobby_EnterRoomUI::ShowRoom() {
  roomName->SetText(IsTraining() ? GetText(Texts::practiceRoom) : Room().room_name);
  for (auto& part : teamBG) Show(part, HasTeams(Room().room_type));
  for (size_t pos = 0; pos < slotList.size(); ++pos)
    Show(slotList[pos]->teamMark, HasTeams(Room().room_type) && !Room().IsObserverSlot(pos));
  Show(ObserverBack, Room().observer && Room().max_user_count > firstObserver);
  gameRoomMode->Init();
  ShowMembers();
}
void Lobby_EnterRoomUI::ShowMembers() {
  for (size_t pos = 0; pos < slotList.size(); ++pos) slotList[pos]->ShowFree(pos < Room().max_user_count);
  for (auto& [id, member] : Room().room_userdata)
    if (member.pos < slotList.size()) slotList[member.pos]->Init(member);
  if (!Room().Find(selectuser_id)) selectuser_id = 0;
  ShowSelection();
  ArrangeSlots();
  ShowActions();
}
void Lobby_EnterRoomUI::ShowSelection() {
  for (auto& seat : slotList) seat->Choose(selectuser_id, offersProfile);
}
// Four slots in a row, those of a team side by side, as high as fits. A few players are centred; one or two get larger
// slots.
void Lobby_EnterRoomUI::ArrangeSlots() {
  constexpr float gap = 20, teamNames = 56, observers = 44;
  size_t count = 1;
  for (size_t pos = 0; pos < slotList.size(); ++pos)
    if (slotList[pos]->object().IsActive()) count = pos + 1;
  const bool teams = HasTeams(Room().room_type);
  const float columns = !teams && count <= 2 ? 2.6f : 4, maxHeight = 1600 / columns;
  const float rows = float((count + 3) / 4), width = (seats->Size().x + gap) / columns, above = teams ? teamNames : 0,
              below = Room().observer && rows > 3 ? observers : 0, room = seats->Size().y - above - below + gap,
              height = std::min(room / rows, maxHeight), top = above + (room - rows * height) / 2;
  const float free = columns - float(std::min<size_t>(count, 4));
  for (size_t pos = 0; pos < slotList.size(); ++pos) {
    const size_t inRow = pos % 4, column = teams ? (pos % 2 ? 0 : 2) + inRow / 2 : inRow;
    const float half = (teams ? std::floor(free / 2) : free) / 2;
    const float y = top + float(pos / 4) * height + (Room().IsObserverSlot(pos) ? below : 0);
    Object& seat = slotList[pos]->object();
    seat.SetSize({width - gap, height - gap});
    if (height < 280) Hide(slotList[pos]->member->titleImage);  // it would cover the face
    seat.SetAnchoredPosition({(float(column) + half) * width, -y});
    if (pos == firstObserver) ObserverBack->SetAnchoredPosition({0, below - y});
  }
}
// Shows one of the large buttons at a time: the next step.
void Lobby_EnterRoomUI::ShowActions() {
  const XQ_GAMEROOM_USERINFO* me = Room().Find(MyId());
  const bool captain = AmCaptain(), start = captain || Room().room_status != Room_Info::Waiting,
             ready = me && me->ready == StatusType::Ready;
  Show(startButton, start);
  Show(readyButton, !start && !ready);
  Show(cancelReadyButton, !start && ready);
  Show(waitForCaptain, !start && ready);
  startText->SetText(GetText(Room().room_status == Room_Info::Waiting ? Texts::start : Texts::joinMatch));
  startButton->SetInteractable(Room().room_status != Room_Info::Loading && !startBlock && !changingTeams);
  Show(kickButton, captain && !IsTraining());
  Show(inviteButton, !IsTraining());
  Show(teamChangeButton, captain && Util::IsClanChannelType());
}

void ShowRoom() {
  if (auto room = UIManager::GetOpen<Lobby_EnterRoomUI>()) room->ShowRoom();
}
void ShowMembers() {
  if (auto room = UIManager::GetOpen<Lobby_EnterRoomUI>()) room->ShowMembers();
}

// ---- ready and start

static int WhyNotArmed() {
  const XQ_GAMEROOM_USERINFO* me = Room().Find(MyId());
  return me && Room().IsObserverSlot(me->pos) ? 0 : WhyNotArmed(UserInfo::User(), Room().room_type);
}
void Lobby_EnterRoomUI::OnClick_Ready() {
  const XQ_GAMEROOM_USERINFO* me = Room().Find(MyId());
  if (!me || (readyAskedAt && Time::now < readyAskedAt + timeout)) return;
  if (int why = WhyNotArmed()) return OpenTextUI(Texts::cannotPlay, why);
  const bool ready = me->ready == StatusType::Ready;
  Send(GameReadyReq{ready ? StatusType::None : StatusType::Ready});
  readyAskedAt = Time::now;
}
void Lobby_EnterRoomUI::ReadyAnswered() {
  readyAskedAt = 0;
  if (WhyNotArmed()) CancelReady();  // the mode has changed since the press
}
void Lobby_EnterRoomUI::GameServer_GameStart_Req() {
  if (int why = WhyNotArmed()) return OpenTextUI(Texts::cannotPlay, why);
  const bool isRunning = Room().room_status != Room_Info::Waiting;
  if (int why = isRunning ? WhyNotJoin(Room(), MyId()) : WhyNotStart(Room(), MyId()))
    return OpenTextUI(Texts::matchNotStarted, why);
  Run(isRunning ? JoinLate() : Start());
}
static bool IsMapLoading() { return LoadSceneManager::instance->isChanging; }
Routine Lobby_EnterRoomUI::Start() {
  Spinner spinner;  // blocks input between the reply and the loading of the map
  const auto reply = co_await Ask<GameStartAck>(GameStartReq{});
  if (reply && reply->started) co_await InTime(IsMapLoading);
}
Routine Lobby_EnterRoomUI::JoinLate() {
  Spinner spinner;
  const auto reply = co_await Ask<IntrusionModeAck>(IntrusionModeReq{});
  if (reply && reply->result == IntrusionModeAck::Joined) co_await InTime(IsMapLoading);
}
void Lobby_EnterRoomUI::CancelReady() {
  const XQ_GAMEROOM_USERINFO* me = Room().Find(MyId());
  if (me && !me->captain && me->ready == StatusType::Ready) Send(GameReadyReq{});
}
void Lobby_EnterRoomUI::GameRoomStatus_Notice(Room_Info::Status status) {
  Room().room_status = status;
  if (status == Room_Info::Loading) CancelReady();
  ShowRoom();
  BlockStart();
}
void Lobby_EnterRoomUI::BlockStart() {
  startBlock.Stop();
  startBlock = Run(UnblockStartLater());
  ShowActions();
}
Routine Lobby_EnterRoomUI::UnblockStartLater() {
  co_await Seconds(1);
  startBlock = {};
  ShowActions();
}

// ---- members

void Lobby_EnterRoomUI::SeatPressed(PlayerSlotData& seat) {
  if (!seat.user) {
    const auto at = std::find_if(slotList.begin(), slotList.end(), [&](auto& one) { return one.get() == &seat; });
    return Send(UserLocationReq{uint8_t(at - slotList.begin())});
  }
  selectuser_id = seat.user;
  offersProfile = true;
  ShowSelection();
}
void Lobby_EnterRoomUI::RequestProfile() {
  if (const XQ_GAMEROOM_USERINFO* member = Room().Find(selectuser_id)) ShowProfile(member->nickname);
  offersProfile = false;
  ShowSelection();
}
void Lobby_EnterRoomUI::OnClick_Kick_User() {
  const XQ_GAMEROOM_USERINFO* member = Room().Find(selectuser_id);
  if (!member) return OpenTextUI(Texts::notice, Texts::choosePlayerFirst);
  if (member->id == MyId()) return OpenTextUI(Texts::notice, Texts::notYourself);
  UIManager::OpenUI<Popup_SelectForcedExitUI>(*member);
}
void Lobby_EnterRoomUI::OnClick_Invite_Req() { Run(Invite()); }
Routine Lobby_EnterRoomUI::Invite() {
  Room().invite_button_click = true;
  const auto reply = co_await Ask<UserListInChannelAck>(UserListInChannelReq{UserInfo::User().my_channel, false});
  if (!reply) Room().invite_button_click = false;  // a late list must not open the popup
}
void Lobby_EnterRoomUI::InvitePopup_ACK() { UIManager::ShowUI<Popup_InviteUI>(); }
void Lobby_EnterRoomUI::OnClick_InventoryGo() { UIManager::GetUI<LobbyTopUI>(true)->OnClick_Inventory(); }

void Lobby_EnterRoomUI::OnClick_ClanTeamChange() {
  if (changingTeams) return;
  changingTeams = Run(ChangeTeams());
  ShowActions();
}
// Blocks the start button and further changes for a while, so that the captain sees the new teams.
Routine Lobby_EnterRoomUI::ChangeTeams() {
  teamChangeButton->SetInteractable(false);
  co_await Ask<PlatformClanTeamAllChangeNotice>(PlatformClanTeamAllChangeReq{});
  co_await Seconds(3);
  teamChangeButton->SetInteractable(true);
  changingTeams = {};
  ShowActions();
}
