#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// The lobby's largest button: into a match of anybody's. Among clans it is locked.
struct QuickMatch : Component {
  Ref<Button> quickMatchButton;
  Ref<Object> quickMatchLock;

  void Frame() override;
  void OnClick_QuickJoin();
};
void QuickJoin();  // the server agrees
