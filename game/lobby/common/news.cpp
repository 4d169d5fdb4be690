#include "game/lobby/common/news.h"

#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/people/nickname_popup.h"
#include "game/match/hud/in_game_ui.h"

struct LoadingUI;

// Runs in every scene. While the player hasn't read the news, the same isn't added again.
static void Add(const std::string& news, Routine routine) {
  static std::map<std::string, RoutineHandle> unread;
  std::erase_if(unread, [](const auto& one) { return !one.second; });
  RoutineHandle& same = unread[fmt::format("{} {}", UserInfo::User().my_usn, news)];
  if (!same) same = GameNet::Instance()->Run(std::move(routine));
}

// ---- popups

static bool IsIn(eSceneType scene) { return LoadSceneManager::instance->currentScene == scene; }

static Routine Show(int account, ScreenName popup, bool (*hasPlace)(), std::function<void()> open) {
  const LoadSceneManager& scenes = *LoadSceneManager::instance;
  const auto isFree = [&] { return !scenes.isChanging && hasPlace() && !UIManager::IsOpen(popup); };
  do {
    if (!isFree()) co_await Until(isFree);
    if (UserInfo::User().my_usn != account) co_return;
    open();
    co_await Until([&] { return !UIManager::IsOpen(popup); });
  } while (scenes.isChanging);  // not closed by the player
}
static void AddPopup(const ScreenName& popup, const std::string& subject, bool (*hasPlace)(),
                     std::function<void()> open) {
  Add(popup.text + " " + subject, Show(UserInfo::User().my_usn, popup, hasPlace, std::move(open)));
}

// Popups open behind the loading screen, so that they are there when it closes.
static ScreenName latestPopup;
static bool HasPlaceInLobby() { return IsIn(eSceneType::Lobby) && !UIManager::IsOpen(latestPopup); }
void ShowInLobby(const ScreenName& popup, const std::string& subject, std::function<void()> open) {
  AddPopup(popup, subject, HasPlaceInLobby, [=] {
    latestPopup = popup;
    open();
  });
}

// ---- announcements

// Loading screens close too soon to read them. At the title, only new players stay long enough.
static bool MayAnnounce() {
  return !UIManager::IsOpen<LoadingUI>() && (!IsIn(eSceneType::Title) || UIManager::IsOpen<Popup_Create_Nickname>());
}
static void OpenAnnouncement(const std::string& text) {
  if (Util::IsIngame()) return InGameUI::instance->CreateNoticeObject(text);
  if (IsIn(eSceneType::Lobby)) return UIManager::GetUI<LobbyTopUI>(true)->CreateNoticeObject(text, false);
  UIManager::OpenUI<Popup_NoticeText>(text, UIManager::GetOpen<Popup_Create_Nickname>()->object(), 440, 10);
}
void Announce(const std::string& text) {
  AddPopup(ScreenOf<Popup_NoticeText>(), text, MayAnnounce, [text] { OpenAnnouncement(text); });
}

// ---- messages

// A new message replaces the open one, unless it had to wait for the lobby. The replaced one returns afterwards.
static Routine Tell(int account, Text title, Text text, std::string sound) {
  bool mayReplace = Util::IsInLobby(), isRead = false;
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
