// Friend list and friend requests, and friends signing in and out.
#include "game/common/data/chatting_manager.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/network/handlers.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/friends/friend_popups.h"
#include "game/lobby/friends/lobby_friends_ui.h"
#include "game/lobby/friends/texts.h"
#include "game/lobby/people/user_profile_ui.h"
#include "game/match/characters/faces.h"
#include "messages/friends.h"

namespace {
using UserInfo::MutableUser, UserInfo::User;

// Redraws whichever of these views is open, from the player's record, so callers change the record
// first. Requests are redrawn too, because a new friend list can remove some of them.
void ShowFriends() {
  if (auto friends = UIManager::GetOpen<LobbyFriendsUI>()) {
    friends->RefreshFriendList();
    friends->RequestFriendList_Ack();
  }
  if (auto card = UIManager::GetOpen<Popup_UserProfileUI>()) card->ViewFriendButton();
}

// Copies only the fields that friend records and request records share; the rest keep their
// defaults. Negative effect ids become 0.
template <class Record>  // any message's friend record
XQ_Friend FriendOf(const Record& from) {
  return {.nickname = from.nickname,
          .rank = from.rank,
          .emblem_id = from.emblem_id,
          .emblem_effect = std::max(0, from.emblem_effect),
          .title_id = from.title_id,
          .title_effect = std::max(0, from.title_effect)};
}
// Adds presence and location. The clan is left to the callers, since the records name that field
// differently (clan and clan_id).
template <class Record>
XQ_Friend FriendAt(const Record& from) {
  XQ_Friend one = FriendOf(from);
  one.state = from.state;
  one.server_id = from.server;
  one.channel_id = from.channel;
  one.room_id = from.room;
  one.friend_facebook_uid = from.facebook_uid;
  return one;
}

void OnFriends(const MessengerExFriendListNotice& notice) {
  // The notice replaces the whole list, so a friend who is missing from it disappears.
  MutableUser().xq_friend.Clear();
  for (const XQ_FRIEND& from : notice.friends) {
    XQ_Friend& one = MutableUser().xq_friend[from.nickname] = FriendAt(from);
    one.nCode = from.nCode;
    one.friend_clanid = from.clan;
    MutableUser().xq_request_friend.Remove(from.nickname);  // both players may have sent a request
  }
  ShowFriends();
}
void OnAdded(const MessengerExAddFriendNotice& notice) {
  // Views are redrawn only if the list reports a change, here and in OnRemoved.
  if (MutableUser().xq_friend.Add(notice.nickname, FriendAt(notice))) ShowFriends();
}
void OnRemoved(const MessengerExRemoveFriendNotice& notice) {
  if (MutableUser().xq_friend.Remove(notice.nickname)) ShowFriends();
}

void SetOnline(const std::string& nickname, bool isOnline) {
  XQ_Friend* one = MutableUser().xq_friend.Find(nickname);
  // Ignores strangers and repeated notices, so sound and message come once per change. Any state
  // other than 0 counts as online: a state of 2 isn't overwritten with 1.
  if (!one || (one->state != 0) == isOnline) return;
  one->state = isOnline;
  // With the player's own server and room 0, WhereIs gives the plain online text rather than an
  // outdated server or room.
  one->server_id = uint8_t(User().my_server);  // where they are is unknown until the next friend list
  one->room_id = 0;
  ShowFriends();
  // Signing out only updates the views, without sound or message.
  if (!isOnline) return;
  PlayLobbySound("friend_online");
  if (auto bar = UIManager::GetOpen<LobbyTopUI>())
    bar->CreateNoticeObject(UIUtil::GetLanguageText(Texts::isOnline, {nickname}), true);
}
void OnLogin(const MessengerExLoginNotice& notice) { SetOnline(notice.nickname, true); }
void OnLogout(const MessengerExLogoutNotice& notice) { SetOnline(notice.nickname, false); }

void OnRenamed(const MessengerExCodeNameChangeNotice& notice) {
  if (notice.result != MessengerExCodeNameChangeNotice::Changed) return;
  // Chat and faces can involve players who aren't friends, so they are renamed before the friend
  // check.
  ChattingManager::Instance().Rename(notice.before, notice.now);
  RenameFace(notice.before, notice.now);
  const XQ_Friend* known = User().xq_friend.Find(notice.before);
  if (!known) return;
  // A copy is needed because known points into the map, and the entry is removed before the new
  // one is added.
  XQ_Friend renamed = *known;
  renamed.nickname = notice.now;
  MutableUser().xq_friend.Remove(notice.before);
  // Key and record must both carry the new name: lookups use the key, rows show the record's
  // nickname.
  MutableUser().xq_friend[notice.now] = renamed;
  ShowFriends();
}

// ---- requests

void OnRequests(const MessengerGetRequestUserFriendListAck& reply) {
  // Takes the old requests out and leaves an empty list to refill. The old ones serve to spot new
  // arrivals: if A and B were known and the reply has B and C, C sets requestsWait and A is gone.
  // The flag is only set here; RequestFriendList_Ack clears it while the request tab is on.
  const auto known = std::exchange(MutableUser().xq_request_friend, {});
  for (const XQ_FRIEND_REQUEST& from : reply.requests) {
    if (!known.Has(from.nickname)) MutableUser().requestsWait = true;
    XQ_Friend& one = MutableUser().xq_request_friend[from.nickname] = FriendOf(from);
    one.friend_clanid = from.clan_id;
  }
  if (auto friends = UIManager::GetOpen<LobbyFriendsUI>()) friends->RequestFriendList_Ack();
}
// Opens a popup only if the player is idle; the request is in the friend list anyway.
void OnAsked(const MessengerExAcceptFriendReq& request) {
  PlayLobbySound("message");
  // OnRequests handles the reply and marks the request as new, so a busy player still gets the
  // alarm in the friend list.
  Send(MessengerGetRequestUserFriendListReq{});
  if (auto bar = UIManager::GetOpen<LobbyTopUI>(); bar && bar->IsIdle())
    UIManager::OpenUI<Popup_Friend_Invite>(request.nickname);
}
void OnProposed(const MessengerExProposeFriendAck& reply) {  // the text for the player is sent separately
  auto friends = UIManager::GetOpen<LobbyFriendsUI>();
  // This only makes the request due; LobbyFriendsUI::Frame sends it while the friends tab is on.
  if (friends && reply.result == MessengerExProposeFriendAck::Sent) friends->FriendList_Req();
}
void OnProposalResult(const MessengerRequestUserFriendAck& reply) {
  using enum MessengerRequestUserFriendAck::Result;
  ShowResultText(Texts::notice, reply.result,
                 {{NotThisOne, Texts::cannotBeFriend},
                  {NotNow, Texts::noRequestNow},
                  {Refused, Texts::requestRefused},
                  {Already, Texts::friendAlready},
                  {Impossible, Texts::cannotBeFriend},
                  {Failed, Texts::requestFailed},
                  {Sent, Texts::requestSent}});
  // Enabled whatever the result, so that the player can try again after a refusal or failure.
  if (auto card = UIManager::GetOpen<Popup_UserProfileUI>()) card->friend_invite_button->SetInteractable(true);
}
// An empty nickname means that no player belongs to the social account. Otherwise this reply leads
// to the profile, while the one in OnSocialFriend leads straight to a friend request.
void OnNicknameOfSocialFriend(const PlatformGetNicknameUidAck& reply) {
  if (reply.nickname.empty()) OpenTextUI(Texts::socialNotice, Texts::socialFriendDoesNotPlay);
  else ShowProfile(reply.nickname);
}
void OnSocialFriend(const UserFacebookFriendCheckAck& reply) {
  if (reply.nickname.empty()) OpenTextUI(Texts::socialNotice, Texts::socialFriendDoesNotPlay);
  else Send(MessengerExProposeFriendReq{reply.nickname});
}
}  // namespace

const Handlers friendHandlers = {On<OnFriends>(),
                                 On<OnAdded>(),
                                 On<OnRemoved>(),
                                 On<OnLogin>(),
                                 On<OnLogout>(),
                                 On<OnRequests>(),
                                 On<OnAsked>(),
                                 On<OnProposed>(),
                                 On<OnProposalResult>(),
                                 On<OnSocialFriend>(),
                                 On<OnNicknameOfSocialFriend>()};
// Registered for the match as well as the lobby, so that chat names and faces follow a rename
// there too.
const Handlers renamedFriendHandlers(Handlers::Lobby | Handlers::Match, {On<OnRenamed>()});
