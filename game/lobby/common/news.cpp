#include "game/lobby/common/news.h"

#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"

// Popups open behind the loading screen, so that they are there when it closes. A message waits until it has closed,
// because another one could replace it before.
static bool IsLobbyReady(bool forMessage) {
  const LoadSceneManager& scenes = *LoadSceneManager::instance;
  return forMessage ? Util::IsInLobby() : scenes.currentScene == eSceneType::Lobby && !scenes.isChanging;
}
static Routine Show(int account, ScreenName popup, std::function<void()> open) {
  const bool isMessage = popup == ScreenOf<TextUI>();
  do {
    const bool mustWait = !isMessage && UIManager::IsOpen(popup);  // a message replaces the open one
    if (mustWait || !IsLobbyReady(isMessage))
      co_await Until([&] { return IsLobbyReady(isMessage) && !UIManager::IsOpen(popup); });
    if (UserInfo::User().my_usn != account) co_return;
    open();
    co_await Until([&] { return !UIManager::IsOpen(popup); });
  } while (LoadSceneManager::instance->isChanging);  // not closed by the player
}
void ShowInLobby(const ScreenName& popup, std::function<void()> open) {
  GameNet::Instance()->Run(Show(UserInfo::User().my_usn, popup, std::move(open)));
}
void TellInLobby(Text title, Text text, const std::string& sound) {
  ShowInLobby(ScreenOf<TextUI>(), [=] {
    if (!sound.empty()) PlayLobbySound(sound);
    OpenTextUI(title, text);
  });
}
