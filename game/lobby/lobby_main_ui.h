#pragma once
#include "game/ui/not_built.h"
#include "game/ui/ui_base.h"

// The lobby's home.
struct Lobby_MainUI : UIBase {
  enum class Page { None, MainLobby, Shop, Profile, Inventory };
  void CharacterObjSetting(Page, bool) { NotBuiltYet("Lobby_MainUI.CharacterObjSetting"); }
};
