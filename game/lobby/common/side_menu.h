#pragma once
#include "game/engine.h"

// The lobby's menu, which comes in from the side and goes away there.
struct SideMenu : Component {
  void Open(bool open);
  bool IsOpen() const { return isOpen; }
  void Frame() override;

 private:
  bool isOpen = false;
};
