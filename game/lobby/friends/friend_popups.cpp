/*
 * Answers friend requests and confirms the removal of friends. Each popup keeps the nickname it
 * was opened with and sends that one when a button is clicked. An answered request leaves the
 * player's record at once, whereas a removed friend stays in it until the server's notice arrives.
 */
#include "game/lobby/friends/friend_popups.h"

#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/friends/lobby_friends_ui.h"
#include "game/lobby/friends/texts.h"
#include "game/match/characters/faces.h"
#include "messages/friends.h"

COMPONENT(Popup_Friend_Delete, UIBase, deleteText, OnClick_Delete)
COMPONENT(Popup_Friend_Invite, UIBase, invite_text, face, OnClick_Accept, OnClick_Reject)

void AnswerRequest(const std::string& nickname, bool accept) {
  Send(MessengerExAcceptFriendAck{accept, nickname});
  UserInfo::MutableUser().xq_request_friend.Remove(nickname);
  // The redraw reads the record, so the request must be gone by now. nickname may refer to a row's
  // own fName, which the redraw can overwrite; don't use it after this call.
  if (auto friends = UIManager::GetOpen<LobbyFriendsUI>()) friends->RequestFriendList_Ack();
  Send(MessengerGetRequestUserFriendListReq{});  // an earlier list may arrive that still contains this request
}

void Popup_Friend_Delete::OnOpen(const std::string& nickname) {
  parent = nickname;
  deleteText->SetText(UIUtil::GetLanguageText(Texts::removeFriend, {nickname}));
}
void Popup_Friend_Delete::OnClick_Delete() {
  Send(MessengerExRemoveFriendReq{parent});
  OnClose();
}

void Popup_Friend_Invite::OnOpen(const std::string& nickname) {
  invite_nickname = nickname;
  invite_text->SetText(UIUtil::GetLanguageText(Texts::wantsToBeFriend, {nickname}));
  face->SetSprite(FaceOf(nickname));
}
void Popup_Friend_Invite::Answer(bool accept) {
  AnswerRequest(invite_nickname, accept);
  OnClose();
}
