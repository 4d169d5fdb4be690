#pragma once
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/common/texts.h"

// How the lobby stands around one of its screens. A new screen is one more row of the table.
struct LobbyScreen {
  ScreenName screen;
  LobbyCharacter::Page character = LobbyCharacter::Page::None;  // where the player's own stands
  bool showsCharacter = true;                                   // else it comes when the screen itself says so
  bool money = false, chat = false;                             // shown beside it
  int wayBack = Texts::back;                                    // text of the button that leads away from it
  bool alone = false;  // without the bar, in whose place it has things of its own

  bool inMenu = false;                 // of which one is open at a time
  TapNumber tab = TapNumber::None;     // what the server is told before
  std::vector<ScreenName> below = {};  // menu screens that may stay open below this one
};

const std::vector<LobbyScreen>& LobbyScreens();
const LobbyScreen* FindLobbyScreen(const ScreenName& type);

// The lobby's screens in the order in which they were opened: UIManager::nowUI.
struct WayBack {
  static ScreenName Shown();  // the last one, else the home
  static void Forget(const ScreenName& type);
  static void ForgetClosed();  // the last ones, as far as they are closed
};

// For a page whose choices are saved when it closes: nobody closes it when the player goes away, the game ends or a
// match begins.
void SaveUnclosed(Component& page, std::function<void()> save);
