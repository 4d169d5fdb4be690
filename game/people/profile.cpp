#include "game/people/profile.h"

#include "game/lobby/lobby_top_ui.h"
#include "game/messages/profile.h"
#include "game/network/ask.h"
#include "game/people/texts.h"

void ShowProfile(const std::string& nickname) {
  Send(UserProfileReq{nickname});
  UIManager::OpenStandIn(eUItype::Popup_UserProfileUI);
  UIManager::GetUI<LobbyTopUI>(true)->Run(Opened(eUItype::Popup_UserProfileUI));
}

static Routine Search(std::string nickname) {
  const auto found = co_await Ask<UserProfileCheckAck>(UserProfileCheckReq{nickname});
  if (!found) co_return;
  if (found->result) ShowProfile(nickname);
  else OpenTextUI(Texts::notice, Texts::noSuchPlayer);
}
void SearchProfile(const std::string& nickname) { UIManager::GetUI<LobbyTopUI>(true)->Run(Search(nickname)); }
