#pragma once
#include "engine/ui/widgets.h"
#include "game/ui/not_built.h"
#include "game/ui/ui_base.h"

// The lobby's home.
struct Lobby_MainUI : UIBase {
  enum class Page { None, MainLobby, Shop, Profile, Inventory };
  Ref<Label> PlayerName, ServerText, ChannelText;

  void OnOpen() override;
  void ShowPlace();  // after the player has gone to another server or channel
  void CharacterObjSetting(Page, bool) { NotBuiltYet("Lobby_MainUI.CharacterObjSetting"); }
};
