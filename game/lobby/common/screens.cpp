#include "game/lobby/common/screens.h"

#include <algorithm>

#include "messages/find.h"

struct Lobby_MainUI;

const std::vector<LobbyScreen>& LobbyScreens() {
  using Page = LobbyCharacter::Page;
  static const std::vector<LobbyScreen> all = {
      {.screen = {"Lobby_MainUI"}, .character = Page::MainLobby, .money = true, .chat = true},
      {.screen = {"Lobby_WaitingRoomUI"}, .chat = true, .backText = Texts::lobby},
      {.screen = {"Lobby_EnterRoomUI"}, .chat = true, .backText = Texts::leaveRoom},
      {.screen = {"ServerSelectUI"}},
      {.screen = {"ChannelSelectUI"}},
      {.screen = {"ButtonSettingUI"}, .hidesBar = true},
      {.screen = {"ExperienceUI"}},
      {.screen = {"Popup_UserProfileUI"}, .character = Page::Profile},

      {.screen = {"LobbyShopUI"},
       .character = Page::Shop,
       .showsCharacter = false,
       .money = true,
       .inMenu = true,
       .tab = TapNumber::Capsule,
       .mayStayOpen = {{"InventoryUI"}, {"Lobby_EventPageUI"}}},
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

static std::vector<ScreenName>& history = UIManager::nowUI;
ScreenName ScreenHistory::Current() { return history.empty() ? ScreenOf<Lobby_MainUI>() : history.back(); }
void ScreenHistory::Remove(const ScreenName& type) {
  if (auto first = std::find(history.begin(), history.end(), type); first != history.end()) history.erase(first);
}
void ScreenHistory::Close(const ScreenName& type) {
  if (!UIManager::IsOpen(type)) return;
  UIManager::CloseUI(type);
  Remove(type);
}
void ScreenHistory::CloseAbove(const ScreenName& type) {
  const std::vector<ScreenName> above(std::find(history.begin(), history.end(), type), history.end());
  for (const ScreenName& screen : above)
    if (screen != type) Close(screen);
}
void ScreenHistory::RemoveClosed() {
  while (history.size() > 1 && !UIManager::IsOpen(history.back())) history.pop_back();
}
