#include "game/lobby/lobby_main_ui.h"

#include "engine/text/tags.h"
#include "game/frame/user_info.h"
#include "game/lobby_protocol/places.h"
#include "game/ui/ui_manager.h"

COMPONENT(Lobby_MainUI, UIBase, PlayerName, ServerText, ChannelText)

void Lobby_MainUI::OnOpen() {
  UIBase::OnOpen();
  PlayerName->SetText(Harmless(UserInfo::User().nick));
  ShowPlace();
  UIManager::CloseUI(eUItype::LoadingUI);
  UIManager::CloseUI(eUItype::Popup_LoadingUI);
}
void Lobby_MainUI::ShowPlace() {
  ServerText->SetText(MyServerName());
  ChannelText->SetText(MyChannelName());
}
