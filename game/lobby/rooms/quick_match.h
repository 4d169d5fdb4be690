#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// The lobby's quick match button. It is locked on clan servers and in clan channels.
struct QuickMatch : Component {
  Ref<Button> quickMatchButton;
  Ref<Object> quickMatchLock;

  void Frame() override;
  void OnClick_QuickJoin();
};
void QuickJoin();  // after the server has agreed
