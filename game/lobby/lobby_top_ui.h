#pragma once
#include "game/ui/not_built.h"
#include "game/ui/ui_base.h"

// The bar over the lobby's screens.
struct LobbyTopUI : UIBase {
  void OnClick_Back() { NotBuiltYet("LobbyTopUI"); }
  void CreateNoticeObject(const std::string&, bool) { NotBuiltYet("LobbyTopUI"); }
  void PropertySetting(bool) { NotBuiltYet("LobbyTopUI"); }
  void PropertyAnimation(bool) { NotBuiltYet("LobbyTopUI"); }
  void exitButtonSetting(bool) { NotBuiltYet("LobbyTopUI"); }
  void CharacterOnOffSetting(bool) { NotBuiltYet("LobbyTopUI"); }
  void BottomMenuSetting(bool) { NotBuiltYet("LobbyTopUI"); }
  void OptionBoxSetting(bool) { NotBuiltYet("LobbyTopUI"); }
  void MenuBoxSetting(bool) { NotBuiltYet("LobbyTopUI"); }
  void OnClick_Menu(bool) { NotBuiltYet("LobbyTopUI"); }
  void DefultChattingSetting(bool, bool) { NotBuiltYet("LobbyTopUI"); }
  void MainChattingSetting(bool) { NotBuiltYet("LobbyTopUI"); }
};
