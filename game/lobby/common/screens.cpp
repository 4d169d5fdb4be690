#include "game/lobby/common/screens.h"

#include <algorithm>

#include "game/ground/scenes/load_scene_manager.h"
#include "messages/find.h"

struct Lobby_MainUI;

const std::vector<LobbyScreen>& LobbyScreens() {
  using Page = LobbyCharacter::Page;
  static const std::vector<LobbyScreen> all = {
      {.screen = {"Lobby_MainUI"}, .character = Page::MainLobby, .money = true, .chat = true},
      {.screen = {"Lobby_WaitingRoomUI"}, .chat = true, .wayBack = Texts::lobby},
      {.screen = {"Lobby_EnterRoomUI"}, .chat = true, .wayBack = Texts::leaveRoom},
      {.screen = {"ServerSelectUI"}},
      {.screen = {"ChannelSelectUI"}},
      {.screen = {"ButtonSettingUI"}, .alone = true},
      {.screen = {"ExperienceUI"}},
      {.screen = {"Popup_UserProfileUI"}, .character = Page::Profile},

      {.screen = {"LobbyShopUI"},
       .character = Page::Shop,
       .showsCharacter = false,
       .money = true,
       .inMenu = true,
       .tab = TapNumber::Capsule,
       .below = {{"InventoryUI"}, {"Lobby_EventPageUI"}}},
      {.screen = {"InventoryUI"},
       .character = Page::Inventory,
       .money = true,
       .inMenu = true,
       .tab = TapNumber::Inventory},
      {.screen = {"EmbleUI"}, .inMenu = true, .tab = TapNumber::Emblem},
      {.screen = {"Lobby_EventPageUI"}, .inMenu = true},
      {.screen = {"LobbyClanUI"}, .inMenu = true},
      {.screen = {"Lobby_OptionUI"}, .inMenu = true},
      {.screen = {"LobbyFriendsUI"}, .inMenu = true},
      {.screen = {"LobbyMailUI"}, .inMenu = true},
      {.screen = {"RankingUI"}, .inMenu = true},
      {.screen = {"Lobby_BattlePass"}, .inMenu = true},
  };
  return all;
}
const LobbyScreen* FindLobbyScreen(const ScreenName& type) {
  return FindBy(LobbyScreens(), &LobbyScreen::screen, type);
}

static std::vector<ScreenName>& way = UIManager::nowUI;
ScreenName WayBack::Shown() { return way.empty() ? ScreenOf<Lobby_MainUI>() : way.back(); }
void WayBack::Forget(const ScreenName& type) {
  if (auto first = std::find(way.begin(), way.end(), type); first != way.end()) way.erase(first);
}
void WayBack::ForgetClosed() {
  while (way.size() > 1 && !UIManager::IsOpen(way.back())) way.pop_back();
}

void SaveUnclosed(Component& page, std::function<void()> save) {
  Application::paused.Add(&page, [save](bool on) {  // the player may not come back
    if (on) save();
  });
  Application::quitting.Add(&page, save);
  LoadSceneManager::leaving.Add(&page, save);
}
