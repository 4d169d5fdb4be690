#pragma once
#include "engine/ui/widgets.h"
#include "game/ui/not_built.h"
#include "game/ui/ui_base.h"

struct OptionUI : Component {
  void SetBlockRotate(bool) { NotBuiltYet("OptionUI.SetBlockRotate"); }
};

// The first screen of a match. For now it names the map and leads back to the lobby.
struct InGameUI : UIBase {
  Maybe<OptionUI> optionUI;
  Maybe<Label> mapName;

  void OnOpen() override;
  void BackToLobby();
};
