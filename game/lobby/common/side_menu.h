#pragma once
#include "game/engine.h"

// The lobby's menu, which slides in and out at the side.
struct SideMenu : Component {
  void Open(bool open);
  bool IsOpen() const { return isOpen; }
  void Frame() override;

 private:
  bool isOpen = false;
};
