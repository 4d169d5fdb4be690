#pragma once
#include "game/ui/not_built.h"
#include "game/ui/ui_base.h"

struct InventoryUI : UIBase {
  void OpenMenu(int) { NotBuiltYet("InventoryUI.OpenMenu"); }
  void InventoryRenew() { NotBuiltYet("InventoryUI.InventoryRenew"); }
};
