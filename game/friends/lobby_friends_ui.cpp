#include "game/friends/lobby_friends_ui.h"

#include <fmt/format.h>

#include "engine/app/settings.h"
#include "engine/core/text.h"
#include "engine/input/typing.h"
#include "game/channels/channel_names.h"
#include "game/chat/chatting_system.h"
#include "game/chat/texts.h"
#include "game/friends/friend_popups.h"
#include "game/friends/join_friend.h"
#include "game/friends/texts.h"
#include "game/lobby/lobby_top_ui.h"
#include "game/messages/friends.h"
#include "game/network/game_net.h"
#include "game/people/faces.h"
#include "game/people/profile.h"

COMPONENT(FriendsInfoOBJ, PlayerCard, face, Uclan, where, honours, LogOff, XQUgridBtnDefault, XQUgridBtnReceive,
          XQUgridBtnDelete, ProfileView, Whisper, Join, Delete, RequestFriends)
COMPONENT(FriendsList, recycleScrollView)
COMPONENT(LobbyFriendsUI, UIBase, tab1, tab3, alarmObj, searchInputField, XQUContent, friRequest, nobody, ToggleTab,
          SearchAndRequest, shareBtn)

using UserInfo::User;

// ---- a row

// As far as the list of friends knows it: it is told who comes and goes, but not where he goes.
static std::string WhereIs(const XQ_Friend& who) {
  if (!who.state) return GetText(Texts::offline);
  if (who.server_id != User().my_server) return ServerName(who.server_id, eGameServerType::Normal);
  if (who.room_id) return fmt::format("{} {}", GetText(Texts::toRoom), who.room_id);
  return GetText(Texts::online);
}
void FriendsInfoOBJ::Init(const XQ_Friend& shown, bool asks) {
  fName = shown.nickname;
  PlayerCard::Init(
      {.rank = shown.rank, .emblem = shown.emblem_id, .title = shown.title_id, .nickname = shown.nickname});
  face->SetSprite(FaceOf(shown.nickname));
  Uclan->SetText(shown.friend_clanid);
  Show(honours, shown.title_id || !shown.friend_clanid.empty());
  const bool isThere = asks || shown.state;
  Colour colour;
  Colour::Read(isThere ? "green" : "faint", colour);
  where->SetColour(colour);
  where->SetText(WhereIs(shown));
  Show(where, !asks);
  Show(LogOff, !isThere);
  Show(XQUgridBtnDefault, !asks && isThere);
  Show(XQUgridBtnReceive, asks);
  Show(XQUgridBtnDelete, !asks);
}
void FriendsInfoOBJ::ProfileView() { ShowProfile(fName); }
void FriendsInfoOBJ::Whisper() {
  auto bar = UIManager::GetUI<LobbyTopUI>(true);
  bar->OnClick_Back();
  bar->chattingObj->WhisperSlotOn(fName);
}
void FriendsInfoOBJ::Join() { JoinFriend(fName); }
void FriendsInfoOBJ::Delete() { UIManager::OpenUI<Popup_Friend_Delete>(fName); }
void FriendsInfoOBJ::RequestFriends(bool accept) { AnswerRequest(fName, accept); }

// ---- the lists

void FriendsList::ShowAll(const OrderedMap<std::string, XQ_Friend>& people, bool ask) {
  asking = ask;
  all.clear();
  for (auto& [name, who] : people) all.push_back(who);
  FirstSet(int(all.size()));
}
void FriendsList::GetItemInfo(Object& cell, int index) { cell.Get<FriendsInfoOBJ>()->Init(all[size_t(index)], asking); }

void LobbyFriendsUI::OnOpen() {
  searchInputField->SetText("");
  Show(alarmObj, !User().xq_request_friend.IsEmpty());
  tab1->Set(true);
  ToggleTab(1, true);
  Send(MessengerGetRequestUserFriendListReq{});
}
void LobbyFriendsUI::OnClose() {
  const bool isNew = alarmObj->IsActive();
  UIBase::OnClose();
  if (auto bar = UIManager::GetOpen<LobbyTopUI>(); bar && isNew) bar->FriendAlarm(true);
}
// Nobody tells where friends go.
void LobbyFriendsUI::Frame() {
  constexpr double pause = 10;
  if (!tab1->isOn || Time::now < asked + pause) return;
  asked = Time::now;
  Send(MessengerExMessengerOpen{});
}
void LobbyFriendsUI::ToggleTab(int tab, bool on) {
  if (!on) return;
  if (tab == 1) asked = 0;
  else Hide(alarmObj);
  RefreshFriendList();
  RequestFriendList_Ack();
}
void LobbyFriendsUI::RefreshFriendList() {
  const bool none = User().xq_friend.IsEmpty();
  Show(nobody[0], tab1->isOn && none);
  Show(XQUContent, tab1->isOn && !none);
  XQUContent->ShowAll(User().xq_friend, false);
}
void LobbyFriendsUI::RequestFriendList_Ack() {
  const bool none = User().xq_request_friend.IsEmpty();
  Show(nobody[1], tab3->isOn && none);
  Show(friRequest, tab3->isOn && !none);
  if (!tab3->isOn) Show(alarmObj, !none);
  friRequest->ShowAll(User().xq_request_friend, true);
}

void LobbyFriendsUI::SearchAndRequest() {
  const std::string name(Trim(searchInputField->text));
  searchInputField->SetText("");
  if (!name.empty()) SearchProfile(name);
}
void LobbyFriendsUI::shareBtn() {
  Clipboard::SetText(GetText(Texts::invitation) + "\n" + Settings::Text("store_page"));
  if (auto bar = UIManager::GetOpen<LobbyTopUI>()) bar->CreateNoticeObject("Copied to Clipboard", true);
}
