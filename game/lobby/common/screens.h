#pragma once
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/common/texts.h"

// How the lobby looks around a screen. A new screen needs one more row in LobbyScreens().
struct LobbyScreen {
  ScreenName screen;
  LobbyCharacter::Page character = LobbyCharacter::Page::None;  // position of the player's character
  bool showsCharacter = true;                                   // false = the screen shows it itself when needed
  bool money = false, chat = false;                             // parts of the bar that stay visible
  int backText = Texts::back;                                   // text id of the button that leaves it
  bool hidesBar = false;  // hides the bar's corner and back button; the screen has its own

  bool inMenu = false;                       // only one of these is open at a time
  TapNumber tab = TapNumber::None;           // reported to the server before opening
  std::vector<ScreenName> mayStayOpen = {};  // menu screens that may stay open below this one
};

const std::vector<LobbyScreen>& LobbyScreens();
const LobbyScreen* FindLobbyScreen(const ScreenName& type);

// The open lobby screens in the order in which they were opened, as stored in UIManager::nowUI.
struct ScreenHistory {
  static ScreenName Current();  // the last one, or the home screen
  static void Remove(const ScreenName& type);
  static void Close(const ScreenName& type);       // closes the screen and removes it; does nothing if it isn't open
  static void CloseAbove(const ScreenName& type);  // closes all screens that were opened after this one
  static void RemoveClosed();                      // removes closed screens from the end
};
