#include "game/lobby/rooms/invite_popups.h"

#include "game/common/data/mode_texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/popups.h"
#include "game/lobby/rooms/room_list_ui.h"
#include "game/lobby/rooms/texts.h"
#include "game/match/characters/faces.h"
#include "messages/channels.h"

COMPONENT(InviteOBJ, Component, face, emblemImage, nickText, SelectUI, OnClick_SelectUser)
COMPONENT(Popup_InviteUI, UIBase, inputField, contentTrans, nobody, inviteObject, OnClick_Invite)
COMPONENT(Popup_InviteMessageUI, UIBase, mapImage, timeGauge, inviteIdText, inviteMessageText, gameTypeText,
          conditionText, mapTypeText, intrudeText, OnClick_GoRoom)

// ---- inviting

void InviteOBJ::OnClick_SelectUser() { object().GetInAncestors<Popup_InviteUI>()->Select(user); }

void Popup_InviteUI::OnOpen() {
  if (inputField->text.empty()) inputField->SetText(UIUtil::GetRandomInviteMessage());
  if (Util::IsPC()) inputField->Focus(true);  // on a phone, the keyboard would cover the players
  ShowUsers();
}
void Popup_InviteUI::OnClose() {
  if (!object().IsActive()) return;
  UserInfo::Room().invite_button_click = false;
  Send(UserListInChannelReq{UserInfo::User().my_channel, true});  // again, with everybody's room
  inputField->SetText("");
  UIBase::OnClose();
}
void Popup_InviteUI::ShowUsers() {
  std::vector<XQ_CHANNELUSER> users;
  for (auto& [id, user] : UserInfo::User().xq_channeluser)
    if (!UserInfo::Room().room_userdata.Has(id)) users.push_back(user);
  inviteObjs.Fill(contentTrans, inviteObject, users, [](InviteOBJ& row, const XQ_CHANNELUSER& user) {
    row.user = user.id;
    row.face->SetSprite(FaceOf(user.nickname));
    UIBase::ShowPicture(*row.emblemImage, UIBase::GetBadge(user.emblem_id, "EmblemImage"));
    row.nickText->SetText(user.nickname);
  });
  Show(nobody, users.empty());
  Select(0);
}
void Popup_InviteUI::Select(uint16_t user) {
  selectUser = user;
  for (auto& row : inviteObjs) Show(row->SelectUI, user && row->user == user);
}
void Popup_InviteUI::OnClick_Invite() {
  if (inputField->text.empty()) return OpenTextUI(Texts::invitationNotSent, Texts::enterMessage);
  if (!UserInfo::User().xq_channeluser.Has(selectUser)) ShowUsers();  // the chosen player has left meanwhile
  if (!selectUser) return OpenTextUI(Texts::invitationNotSent, Texts::choosePlayer);
  Send(InvitationReq{selectUser, inputField->text});
  OpenTextUI(Texts::invitationSent, Texts::yourInvitationWasSent);
}

// ---- being invited

void Popup_InviteMessageUI::OnOpen(const InvitationAck& of, float seconds) {
  invitation = of;
  timeRemaining = seconds;
  ShowPicture(*mapImage, GetImage(invitation.map, "MapImage", 0));
  mapTypeText->SetText(MapName(invitation.map));
  inviteIdText->SetText(UIUtil::GetLanguageText(Texts::invitesYou, {invitation.inviter}));
  inviteMessageText->SetText(invitation.message);
  gameTypeText->SetText(ModeName(invitation.gameType));
  conditionText->SetText(ConditionText(invitation.condition, invitation.gameType));
  intrudeText->SetText(GetText(invitation.intrude ? Texts::lateJoin : Texts::noLateJoin));
}
void Popup_InviteMessageUI::Frame() {
  timeGauge->SetFill(timeRemaining / timeMax);
  const bool isCovered = TopPopup() != this || UIManager::IsOpen<TextUI>();  // such as by an invitation to a clan
  if (!isCovered) timeRemaining -= float(Time::frame);
  if (timeRemaining <= 0 || UserInfo::Room().room_id) OnClose();  // too late, or the player has entered another room
}
void Popup_InviteMessageUI::OnClick_GoRoom() {
  UIManager::GetUI<Lobby_WaitingRoomUI>(true)->InviteGoRoomInfo(invitation.room, invitation.password);
  OnClose();
}
