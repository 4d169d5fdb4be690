/*
 * Runs the grenade panel of the event mode, in which points buy grenades. Frame compares the local
 * character with the remembered marked slot and points, redraws those when they differ, and
 * refreshes the cooldowns each time. A purchase hides the slot's noneObj, and this visibility is
 * the panel's own record of what is owned: the purchase buttons and the round counts both depend
 * on it. One index serves as widget slot, EventGrenade type and place in the inventory's Weapons,
 * so the three orders must match.
 */
#include "game/match/hud/grenade_mode_ui.h"

#include <fmt/format.h>

#include "game/common/scenes/util.h"
#include "game/match/characters/character.h"
#include "game/match/controls/input_manager.h"
#include "game/match/weapons/grenade.h"
#include "game/match/weapons/inventory.h"

RECORD(GrenadeModeUI::GrenadeItem, mainObj, selectObj, coolTimeObj, noneObj, purchaseObj, coolTimeImg, coolTimeTxt,
       bulletTxt, price)
COMPONENT(GrenadeModeUI, Component, grenadeItem, uiPoint, infoPopup, OnClick_Purchase, InfoPointerDown, InfoPointerUp)

constexpr size_t firstSpecial = 1;  // the plain grenade is free

void GrenadeModeUI::Started() {
  Hide(infoPopup);
  for (size_t i = 0; i < grenadeItem.size(); ++i) {
    // Slot 0 starts without noneObj and so counts as owned from the beginning.
    Show(grenadeItem[i].noneObj, i >= firstSpecial);
    Hide(grenadeItem[i].purchaseObj);
    Hide(grenadeItem[i].coolTimeObj);
    grenadeItem[i].bulletTxt->SetText("");
    grenadeItem[i].price->SetText(std::to_string(EventGrenade::InfoOf(EventGrenade::Type(i)).Price));
  }
  Mark(0);
  RefreshPoint();
}
void GrenadeModeUI::Mark(int index) {
  constexpr float raised = 10;
  marked = index;
  for (int i = 0; i < int(grenadeItem.size()); ++i) {
    const GrenadeItem& item = grenadeItem[size_t(i)];
    Show(item.selectObj, i == marked);
    item.mainObj->SetAnchoredPosition({item.mainObj->AnchoredPosition().x, i == marked ? raised : 0});
  }
}

// On a PC the mouse aims, so the weapon keys buy grenades that the player can afford.
void GrenadeModeUI::Frame() {
  const Ref<Character>& me = Character::MyPlayer;
  if (!me || !me->m_event) return;
  if (me->m_event->Point != shownPoints) RefreshPoint();
  const Ref<Weapon> wanted = me->Inven->WantedWeapon();
  // Without a wanted weapon, the mark falls back to slot 0.
  if (const int slot = wanted ? me->Inven->SlotOf(*wanted) : 0; slot != marked) Mark(slot);
  for (size_t i = 0; i < grenadeItem.size(); ++i) ShowCooling(i);
  if (Util::IsMobile() || InputBlock::All) return;
  for (int i = 0; i < int(grenadeItem.size()); ++i)
    if (grenadeItem[size_t(i)].purchaseObj->IsActive() &&
        InputManager::GetKeyDown(KeyEvent(int(KeyEvent::Weapon1) + i)))
      OnClick_Purchase(i);
}

void GrenadeModeUI::RefreshPoint() {
  const Ref<Character>& me = Character::MyPlayer;
  if (!me || !me->m_event) return;
  shownPoints = me->m_event->Point;
  uiPoint->SetText(std::to_string(shownPoints));
  for (size_t i = firstSpecial; i < grenadeItem.size(); ++i) {
    const int price = EventGrenade::InfoOf(EventGrenade::Type(i)).Price;
    // With 500 points and a price of 300 the button shows, until the purchase hides noneObj.
    Show(grenadeItem[i].purchaseObj, me->m_event->Point >= price && grenadeItem[i].noneObj->IsActive());
  }
}
void GrenadeModeUI::OnClick_Purchase(int index) {
  const Ref<Character>& me = Character::MyPlayer;
  if (index < int(firstSpecial) || size_t(index) >= grenadeItem.size() || !me || !me->m_event->Buy(index)) return;
  // Must come before the two calls below, since both read noneObj to tell whether the grenade is
  // owned.
  Hide(grenadeItem[size_t(index)].noneObj);
  RefreshPoint();
  SetBulletCount();
}
void GrenadeModeUI::SetBulletCount() {
  const Ref<Character>& me = Character::MyPlayer;
  if (!me || !me->Inven) return;
  for (size_t i = firstSpecial; i < grenadeItem.size(); ++i) {
    const Ref<Weapon>& grenade = me->Inven->Weapons[i];
    if (!grenade || grenadeItem[i].noneObj->IsActive()) continue;
    grenadeItem[i].bulletTxt->SetText(std::to_string(grenade->CurrentMagazine));
  }
}

void GrenadeModeUI::ShowCooling(size_t index) const {
  const GrenadeItem& item = grenadeItem[index];
  // The cast gives null for an empty slot or another kind of weapon, which then counts as having
  // no cooldown.
  const auto* grenade = dynamic_cast<Grenade*>(Character::MyPlayer->Inven->Weapons[index].get());
  const float left = grenade ? grenade->EventCooltime() : 0;
  Show(item.coolTimeObj, left > 0);
  if (left <= 0) return;
  // The image fills up as the time runs out: with a CoolTime of 10 and 2.5 left, it is filled to
  // 0.75.
  item.coolTimeImg->SetFill(1 - left / EventGrenade::InfoOf(EventGrenade::Type(index)).CoolTime);
  item.coolTimeTxt->SetText(fmt::format("{:.1f}", left));
}
