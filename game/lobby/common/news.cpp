#include "game/lobby/common/news.h"

#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"

static RoutineHandle RunAlways(Routine routine) { return GameNet::Instance()->Run(std::move(routine)); }

// ---- popups

// They open behind the loading screen, so that they are there when it closes.
static bool IsLobbyLoaded() {
  const LoadSceneManager& scenes = *LoadSceneManager::instance;
  return scenes.currentScene == eSceneType::Lobby && !scenes.isChanging;
}
static Routine Show(int account, ScreenName popup, std::function<void()> open) {
  const auto isFree = [&] { return IsLobbyLoaded() && !UIManager::IsOpen(popup); };
  do {
    if (!isFree()) co_await Until(isFree);
    if (UserInfo::User().my_usn != account) co_return;
    open();
    co_await Until([&] { return !UIManager::IsOpen(popup); });
  } while (LoadSceneManager::instance->isChanging);  // not closed by the player
}
void ShowInLobby(const ScreenName& popup, std::function<void()> open) {
  RunAlways(Show(UserInfo::User().my_usn, popup, std::move(open)));
}

// ---- messages

// A new message replaces the open one. One that was replaced returns after the other has closed.
static Routine Tell(int account, Text title, Text text, std::string sound) {
  bool mayReplace = true, isRead = false;
  const auto isFree = [&] { return Util::IsInLobby() && (mayReplace || !UIManager::IsOpen<TextUI>()); };
  while (!isRead) {
    if (!isFree()) co_await Until(isFree);
    if (UserInfo::User().my_usn != account) co_return;
    if (!sound.empty()) PlayLobbySound(sound);
    mayReplace = false;
    isRead = co_await ShowUntilRead(title, text);
  }
}
void TellInLobby(Text title, Text text, const std::string& sound) {
  static std::map<std::pair<int, std::string>, RoutineHandle> unread;  // by account and text
  std::erase_if(unread, [](const auto& one) { return !one.second; });
  const int account = UserInfo::User().my_usn;
  RoutineHandle& same = unread[{account, text.value}];
  if (!same) same = RunAlways(Tell(account, title, text, sound));
}
