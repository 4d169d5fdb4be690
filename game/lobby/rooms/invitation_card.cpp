#include "game/lobby/rooms/invitation_card.h"

#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/popups.h"
#include "game/lobby/rooms/invite_popups.h"

struct LobbyTopUI;
struct Lobby_EnterRoomUI;

COMPONENT(InvitationCard, Component, inviteHostName, inviteTimeGauge, OnClick_InviteMessageView)

static Ref<InvitationCard> Card() {
  return UIManager::GetUI(ScreenOf<LobbyTopUI>(), true)->object().GetInDescendants<InvitationCard>();
}
void InvitationCard::Expire() {
  Hide(Card());
  UIManager::CloseUI<Popup_InviteMessageUI>();
}
void InvitationCard::RoomClosed(uint16_t room) {
  if (Card()->invited.room == room) Hide(Card());
  const auto popup = UIManager::GetOpen<Popup_InviteMessageUI>();
  if (popup && popup->invitation.room == room) popup->OnClose();
}
void InvitationCard::InviteRoom_ACK(const InvitationAck& invitation) {
  const Ref<InvitationCard> card = Card();
  card->invited = invitation;
  card->inviteHostName->SetText(invitation.inviter);
  card->timeRemaining = Popup_InviteMessageUI::timeMax;
  if (card->object().IsActive() || UIManager::IsOpen<Lobby_EnterRoomUI>()) return;
  Show(card);
  PlayLobbySound("message");
}
void InvitationCard::Frame() {
  const bool isCovered = TopPopup() || UIManager::IsOpen<TextUI>();  // such as by news of the last match
  inviteTimeGauge->SetFill(timeRemaining / Popup_InviteMessageUI::timeMax);
  if (!isCovered) timeRemaining -= float(Time::frame);
  if (timeRemaining <= 0 || UIManager::IsOpen<Lobby_EnterRoomUI>()) Hide(this);
}
void InvitationCard::OnClick_InviteMessageView() {
  if (UIManager::IsOpen<Popup_InviteMessageUI>()) return;
  UIManager::OpenUI<Popup_InviteMessageUI>(invited, timeRemaining);
  Hide(this);
}
