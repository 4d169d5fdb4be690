#include "game/inventory/inventory_ui.h"

COMPONENT(InventoryUI, UIBase)
