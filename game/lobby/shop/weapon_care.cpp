#include "game/lobby/shop/weapon_care.h"

#include "game/common/data/sort_lobby_ui_item.h"
#include "game/common/ui/ui_base.h"
#include "game/lobby/possessions/possession.h"

COMPONENT(WeaponCare, Component, ButtonRepair, ButtonSell, TouchRepair, TouchSell, TouchDecomposition)

void WeaponCare::Set(const XQ_ITEM& weapon, std::function<void(Action)> newCallback) {
  onAction = std::move(newCallback);
  ButtonRepair->SetInteractable(WeaponOf(weapon.itemcode).IsGun());
  ButtonSell->SetInteractable(ResalePrice(weapon) > 0);
}
void WeaponCare::Ask(Action action) {
  object().GetInAncestors<UIBase>()->OnClose();
  onAction(action);
}
