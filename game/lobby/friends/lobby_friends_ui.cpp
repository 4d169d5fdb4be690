/*
 * Shows friends, social network friends and incoming requests in three tabs. Friends and requests
 * come from the player's record, which the network handlers change before they call the refresh
 * methods here; social friends come from FacebookScript. The refresh methods all end in ShowTab,
 * which copies the people into a list and shows either that list or its placeholder, and only on
 * the selected tab. Rows are then filled by index from that copy.
 */
#include "game/lobby/friends/lobby_friends_ui.h"

#include <fmt/format.h>

#include "engine/core/text.h"
#include "game/common/data/text_language.h"
#include "game/common/data/texts.h"
#include "game/common/network/ask.h"
#include "game/common/platform/android_share.h"
#include "game/common/platform/facebook_script.h"
#include "game/common/platform/firebase_script.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/channels/channel_names.h"
#include "game/lobby/chat/chatting_system.h"
#include "game/lobby/chat/texts.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/common/network_lobby.h"
#include "game/lobby/common/screens.h"
#include "game/lobby/friends/friend_popups.h"
#include "game/lobby/friends/join_friend.h"
#include "game/lobby/friends/texts.h"
#include "game/lobby/people/profile.h"
#include "game/match/characters/faces.h"
#include "messages/friends.h"

// Needed only as template arguments of ScreenOf in Whisper, so declarations are enough.
struct ChannelSelectUI;
struct ServerSelectUI;

COMPONENT(FriendsInfoOBJ, PlayerCard, face, Uclan, where, honours, LogOff, XQUgridBtnDefault, XQUgridBtnReceive,
          XQUgridBtnDelete, ProfileView, Whisper, Join, Delete, RequestFriends)
COMPONENT(FriendsList, recycleScrollView)
COMPONENT(LobbyFriendsUI, UIBase, tab1, tab2, tab3, alarmObj, searchInputField, XQUContent, FBContent, friRequest,
          nobody, Bfacebook, phoneAccount, ToggleTab, FacebookState, SearchAndRequest, shareBtn)

using UserInfo::User;

// ---- a row

// As of the last friend list: servers report friends who sign in and out, but not where they are.
static std::string WhereIs(const XQ_Friend& who) {
  if (!who.state) return GetText(Texts::offline);
  // A room number means something only on the player's own server, so this check comes before the
  // room. On the same server, room 12 gives the room text followed by 12, and room 0 the plain
  // online text.
  if (who.server_id != User().my_server) return ServerName(who.server_id);
  if (who.room_id) return fmt::format("{} {}", GetText(Texts::toRoom), who.room_id);
  return GetText(Texts::online);
}
void FriendsInfoOBJ::Init(const XQ_Friend& shown, FriListType list) {
  fName = shown.nickname;
  uid = shown.friend_facebook_uid;
  PlayerCard::Init(
      {.rank = shown.rank, .emblem = shown.emblem_id, .title = shown.title_id, .nickname = shown.nickname});
  // Social friends are created with just a name and a uid, so they have no rank to show.
  Show(rankImage, list != FriListType::SocialFri);
  face->SetSprite(FaceOf(shown.nickname));
  Uclan->SetText(shown.friend_clanid);
  Show(honours, shown.title_id || !shown.friend_clanid.empty());
  // Presence matters only for friends; others count as there, which keeps LogOff hidden for them.
  // An offline friend gets LogOff and the delete button, an online one the default and delete
  // buttons, and a request only the receive buttons.
  const bool isFriend = list == FriListType::Friends, isThere = !isFriend || shown.state;
  Colour colour;
  Colour::Read(isThere ? "green" : "soft", colour);
  where->SetColour(colour);
  where->SetText(WhereIs(shown));
  Show(where, isFriend);
  Show(LogOff, !isThere);
  Show(XQUgridBtnDefault, isFriend && isThere);
  Show(XQUgridBtnReceive, list == FriListType::Request);
  Show(XQUgridBtnDelete, isFriend);
}
void FriendsInfoOBJ::ProfileView() {
  // On the social tab fName is a name from the social network, not a nickname in the game. The
  // server is asked for the nickname by uid, and OnNicknameOfSocialFriend opens the profile.
  if (object().GetInAncestors<LobbyFriendsUI>()->tab2->isOn)
    Run(Ask<PlatformGetNicknameUidAck>(PlatformGetNicknameUidReq{uid}));
  else ShowProfile(fName);
}
void FriendsInfoOBJ::Whisper() {
  // These may be open below and have no chat.
  for (ScreenName selection : {ScreenOf<ServerSelectUI>(), ScreenOf<ChannelSelectUI>()})
    ScreenHistory::Close(selection);
  auto bar = UIManager::GetUI<LobbyTopUI>(true);
  bar->OnClick_Back();
  bar->chattingObj->WhisperSlotOn(fName);
}
void FriendsInfoOBJ::Join() { JoinFriend(fName); }
void FriendsInfoOBJ::Delete() { UIManager::OpenUI<Popup_Friend_Delete>(fName); }
void FriendsInfoOBJ::RequestFriends(bool accept) { AnswerRequest(fName, accept); }

// ---- the lists

void FriendsList::ShowAll(std::vector<XQ_Friend> people, FriListType list) {
  // Type and people are set before FirstSet, since GetItemInfo fills the cells from them.
  type = list;
  all = std::move(people);
  FirstSet(int(all.size()));
}
void FriendsList::GetItemInfo(Object& cell, int index) { cell.Get<FriendsInfoOBJ>()->Init(all[size_t(index)], type); }

void LobbyFriendsUI::OnCreate() {
  FacebookScript::Instance()->linked.Add(this, [this] { ShowSocialFriends(); });
  // Requests the invitation link early, so that it can be ready when shareBtn needs it.
  FirebaseScript::Instance()->DynamicLinksShare();
}
void LobbyFriendsUI::OnOpen() {
  searchInputField->SetText("");
  const PlatformType platform = User().platform_type;
  Show(phoneAccount, platform == PlatformType::Google || platform == PlatformType::Apple);
  tab1->Set(true);
  // Called directly, so that the lists are refreshed even if tab1 was already on.
  ToggleTab(1, true);
  Send(MessengerGetRequestUserFriendListReq{});
}
// Servers don't report where friends are, so the list is requested regularly.
void LobbyFriendsUI::Frame() {
  constexpr double interval = 10;
  // After a request at 100 the next one is due at 110, unless FriendList_Req sets the time to 0
  // and makes it due at once. During a server change the time isn't moved on, so a request that
  // falls due then goes out in the first frame afterwards.
  if (!tab1->isOn || Time::now < requestAt || Network_Lobby::IsChangingServer()) return;
  requestAt = Time::now + interval;
  Send(MessengerExMessengerOpen{});
}
void LobbyFriendsUI::ToggleTab(int tab, bool on) {
  // The tab being switched off needs no work: the calls below refresh all three tabs and hide
  // those that aren't selected.
  if (!on) return;
  if (tab == 1) FriendList_Req();
  RefreshFriendList();
  ShowSocialFriends();
  RequestFriendList_Ack();
}
void LobbyFriendsUI::ShowTab(Toggle& tab, FriendsList& list, Object& none, std::vector<XQ_Friend> people,
                             FriListType type) {
  Show(&none, tab.isOn && people.empty());
  Show(&list, tab.isOn && !people.empty());
  // Moved only after both checks above, which still need to know whether people is empty.
  list.ShowAll(std::move(people), type);
}
static std::vector<XQ_Friend> ListOf(const OrderedMap<std::string, XQ_Friend>& people) {
  // The rows get copies, because OnFriends and OnRequests empty and refill the maps.
  std::vector<XQ_Friend> all;
  for (auto& [name, who] : people) all.push_back(who);
  return all;
}
void LobbyFriendsUI::RefreshFriendList() {
  ShowTab(*tab1, *XQUContent, *nobody[0], ListOf(User().xq_friend), FriListType::Friends);
}
void LobbyFriendsUI::RequestFriendList_Ack() {
  // Cleared before the alarm is updated, so that it goes out as soon as the player looks at the
  // requests.
  if (tab3->isOn) UserInfo::MutableUser().requestsWait = false;
  Show(alarmObj, User().HasNewRequests());
  ShowTab(*tab3, *friRequest, *nobody[2], ListOf(User().xq_request_friend), FriListType::Request);
}

// ---- the social network

void LobbyFriendsUI::ShowSocialFriends() {
  std::vector<XQ_Friend> all;
  for (const FacebookScript::Friend& one : FacebookScript::Instance()->Friends())
    all.push_back({.nickname = one.name, .friend_facebook_uid = one.uid});
  ShowTab(*tab2, *FBContent, *nobody[1], std::move(all), FriListType::SocialFri);
  const bool isSignedIn = FacebookScript::Instance()->IsSignedIn();
  Show(Bfacebook, !isSignedIn);
  // The placeholder must contain a TextLanguage, as the result is dereferenced unchecked. Its text
  // tells an empty friend list from not being signed in.
  TextLanguage& message = *nobody[1]->GetInDescendants<TextLanguage>();
  message.value = isSignedIn ? Texts::noSocialFriends : Texts::findSocialFriends;
  message.SetText();
}
void LobbyFriendsUI::FacebookState(bool state) {
  // Initialization comes before the login state is changed.
  FacebookScript::Instance()->FacebookInitialize();
  FacebookScript::Instance()->FacebookLoginToggle(state);
}

// ---- finding and inviting

void LobbyFriendsUI::SearchAndRequest() {
  // Copies the name before the field is cleared. Input of blanks alone clears the field and
  // searches for nothing.
  const std::string name(Trim(searchInputField->text));
  searchInputField->SetText("");
  if (!name.empty()) SearchProfile(name);
}
void LobbyFriendsUI::shareBtn() {
  const Ref<FirebaseScript> links = FirebaseScript::Instance();
  if (!links->DynamicLink.empty()) return AndroidShare::Share(GetText(Texts::invitation), links->DynamicLink);
  links->DynamicLinksShare();  // the first request may have failed
  OpenTextUI(Texts::notice, Texts::tryAgain);
}
