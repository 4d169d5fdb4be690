#include "game/lobby/common/news.h"

#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"

// Runs in every scene. While the player hasn't read the news, the same isn't added again.
static void Add(const std::string& news, Routine routine) {
  static std::map<std::string, RoutineHandle> unread;
  std::erase_if(unread, [](const auto& one) { return !one.second; });
  RoutineHandle& same = unread[fmt::format("{} {}", UserInfo::User().my_usn, news)];
  if (!same) same = GameNet::Instance()->Run(std::move(routine));
}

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
void ShowInLobby(const ScreenName& popup, const std::string& subject, std::function<void()> open) {
  Add(popup.text + " " + subject, Show(UserInfo::User().my_usn, popup, std::move(open)));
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
  Add(text.value, Tell(UserInfo::User().my_usn, title, text, sound));
}
