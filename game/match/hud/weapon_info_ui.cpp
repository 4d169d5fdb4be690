#include "game/match/hud/weapon_info_ui.h"

#include <fmt/format.h>

#include "engine/text/formatting.h"
#include "game/common/data/language.h"
#include "game/common/data/text_formats.h"
#include "game/common/scenes/util.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/controls/input_manager.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/hud/texts.h"
#include "game/match/hud/weapon_pictures.h"

RECORD(WeaponInfoUI::SLOTDATA, images, names)
COMPONENT(WeaponInfoUI, Component, Weapons, BlindImg, SelectImg, WeaponImg, grenadeImgs, BulletCount, WeaponName,
          uiWeaponSet, weaponSetObj, weaponSlotPop, grenadeBG, baseObj, slotObjs, sloData, OnClick_WeaponSlotPop,
          OnClick_ChangeWeaponSet, InitSlotPopup)

namespace {
using Slot = Inventory::Slot;
const Colour white{1, 1, 1, 1}, empty{1, 0, 0, 1}, halfEmpty{1, .5019608f, .1254902f, 1};
constexpr std::array emptyGuns{"", "BerettaM92F", "M9"};
constexpr std::array emptyGrenades{"M67_Grenade", "M18_Smoke", "Flashbang"};
constexpr float selectedOffset = 10;  // units; marks the weapon in the hands
constexpr float ammunitionX = 248;    // position on the bar, independent of the weapon's

void MoveTo(Object& panel, float x) { panel.SetAnchoredPosition({x, panel.AnchoredPosition().y}); }
}  // namespace

void WeaponInfoUI::Started() {
  std::fill(std::begin(InGameSend::useType), std::end(InGameSend::useType), false);
  if (const Ref<Character>& me = Character::MyPlayer; me && me->Inven) ChangeWeaponSet(me->Inven->CurrentType());
  Hide(weaponSlotPop);
  Hide(weaponSetObj);
}

void WeaponInfoUI::SetModeInit(EGameModeType to) {
  mode = to;
  const bool isSniping = mode == EGameModeType::MODETYPE_SNIPER;
  Show(baseObj, !Util::IsEventMode());
  Show(grenadeBG, !isSniping);
  const float main = isSniping ? 34 : -320;
  MoveTo(*Weapons[Slot::Main], main);
  MoveTo(BulletCount[0]->object(), ammunitionX - main);
  MoveTo(*Weapons[Slot::Knife], isSniping ? 301 : 210);
  if (isSniping)
    for (Slot slot : {Slot::Sub, Slot::Throw1, Slot::Throw2, Slot::Throw3}) Hide(Weapons[slot]);
}

// ---- the weapons of the set

void WeaponInfoUI::SetWeaponData(const Inventory::Set& weapons, const std::vector<Inventory::Set>& all) {
  if (Util::IsEventMode()) return;
  if (sets.empty())
    for (const Inventory::Set& set : all) {
      Names& names = sets.emplace_back();
      for (size_t i = 0; i < set.size(); ++i) names[i] = set[i] ? set[i]->OriginName : "";
    }
  for (size_t i = 0; i < 3; ++i) {
    ShowGun(i, weapons[i]);
    ShowGrenade(i, weapons[i + 3]);
  }
  if (mode == EGameModeType::MODETYPE_SNIPER) return;
  size_t seen = Slot::Throw1;
  while (seen < Slot::SlotCount && !weapons[seen]) ++seen;
  if (seen == Slot::SlotCount) seen = Slot::Throw1;
  for (size_t i = Slot::Throw1; i < Slot::SlotCount; ++i) Show(Weapons[i], i == seen);
}
void WeaponInfoUI::ShowGun(size_t slot, const Weapon* weapon) {
  Show(BlindImg[slot], !weapon);
  WeaponName[slot]->SetText(weapon ? weapon->OriginName : "");
  // Unlike pictures, outlines have no margins.
  WeaponImg[slot]->object().SetSize(weapon ? glm::vec2(256, 159) : glm::vec2(216, 150));
  const auto picture = weapon ? WeaponPicture(weapon->OriginName) : slot ? WeaponOutline(emptyGuns[slot]) : nullptr;
  if (picture) WeaponImg[slot]->SetSprite(picture);
  if (slot == Slot::Knife) return;
  if (weapon) return SetBulletCount(*weapon, int(slot));
  BulletCount[slot]->SetText("- / -");
  BulletCount[slot]->SetColour(white);
}
void WeaponInfoUI::ShowGrenade(size_t which, const Weapon* weapon) {
  Show(BlindImg[which + 3], !weapon);
  if (weapon) SetBulletCount(*weapon, int(which) + 2);
  else BulletCount[which + 2]->SetText("-");
  if (const auto picture = weapon ? WeaponPicture(weapon->OriginName) : WeaponOutline(emptyGrenades[which]))
    grenadeImgs[which]->SetSprite(picture);
}

void WeaponInfoUI::SetBulletCount(const Weapon& weapon, int index) {
  if (Util::IsEventMode() || index < 0 || size_t(index) >= BulletCount.size()) return;
  Label& text = *BulletCount[size_t(index)];
  const int loaded = weapon.CurrentMagazine;
  if (index > 1) return text.SetText(std::to_string(loaded));
  text.SetText(fmt::format("{} / {}", loaded, weapon.ExtraBullet));
  text.SetColour(loaded == 0 ? empty : loaded > 0 && loaded <= weapon._Data.Magazine / 2 ? halfEmpty : white);
}

void WeaponInfoUI::OnClick_WeaponTap(int index, const Weapon* weapon) {
  if (Util::IsEventMode()) return;
  if (index >= Slot::Throw1 && index < Slot::SlotCount) {
    if (weapon) grenadeImgs[size_t(index) - 3]->SetSprite(WeaponPicture(weapon->OriginName));
    for (int i = Slot::Throw1; i < Slot::SlotCount; ++i) Show(Weapons[size_t(i)], i == index);
  }
  for (int i = 0; i < int(SelectImg.size()); ++i) {
    Object& panel = *Weapons[size_t(i)];
    Show(SelectImg[size_t(i)], i == index);
    panel.SetAnchoredPosition({panel.AnchoredPosition().x, i == index ? selectedOffset : 0});
  }
}

// ---- another set

bool WeaponInfoUI::Owns(int set) const {
  const Ref<Character>& me = Character::MyPlayer;
  return set < 2 || (me && me->Status.Current.IsAddWeaponType);
}
void WeaponInfoUI::ChangeWeaponSet(int set) {
  if (Util::IsEventMode() || set < 0 || size_t(set) >= slotObjs.size()) return;
  current = set;
  const bool isWaiting = Character::MyPlayer && Character::MyPlayer->Status.IsWatch;  // for their first round
  if (!isWaiting) InGameSend::useType[set] = true;
  uiWeaponSet->SetText(std::string(1, char('A' + set)));
  MarkSet();
}
void WeaponInfoUI::MarkSet() {
  for (size_t i = 0; i < slotObjs.size(); ++i) {
    const Colour colour{1, 1, 1, int(i) == current ? 1 : .5f};
    slotObjs[i]->Each<Image>([&](Image& image) { image.SetColour(colour); });
    slotObjs[i]->Each<Label>([&](Label& label) { label.SetColour(colour); });
  }
}
void WeaponInfoUI::AppearChangeBtn(bool active) {
  const bool isOffered = active && InGameUI::instance->isSlotBtnActive && !Util::IsEventMode();
  Show(weaponSetObj, isOffered);
  if (!isOffered) OpenSets(false);
}
void WeaponInfoUI::Frame() {
  if (!weaponSetObj->IsActive() || InGameUI::instance->optionUI->IsOpen()) return;  // the sets would cover the menu
  if (InputManager::GetKeyDown(KeyEvent::TypeChange)) OnClick_WeaponSlotPop();
}
void WeaponInfoUI::OpenSets(bool open) {
  if (weaponSlotPop->IsActive() == open) return;
  Show(weaponSlotPop, open);
  InGameUI::instance->optionUI->SetBlockRotate(open);  // the mouse is needed to choose
}
void WeaponInfoUI::OnClick_WeaponSlotPop() {
  OpenSets(!weaponSlotPop->IsActive());
  if (weaponSlotPop->IsActive()) InitSlotPopup();
}
void WeaponInfoUI::InitSlotPopup() {
  MarkSet();
  for (size_t i = 0; i < slotObjs.size(); ++i) ShowSet(i);
}
void WeaponInfoUI::ShowSet(size_t set) {
  const Names names = set < sets.size() && Owns(int(set)) ? sets[set] : Names{};
  // All sets have the same grenades.
  const bool isEmpty =
      std::all_of(names.begin(), names.begin() + Slot::Throw1, [](auto& name) { return name.empty(); });
  Show(slotObjs[set]->Child(1), !isEmpty);
  Show(slotObjs[set]->Child(2), isEmpty);
  const SLOTDATA& shown = sloData[set];
  for (size_t i = 0; i < std::min(shown.images.size(), names.size()); ++i) {
    Show(shown.images[i], !names[i].empty());
    Show(shown.names[i], !names[i].empty());
    if (names[i].empty()) continue;
    if (const auto picture = WeaponPicture(names[i])) shown.images[i]->SetSprite(picture);
    shown.names[i]->SetText(UpperCase(ShownName(names[i])));
  }
  if (isEmpty || !names[Slot::Main].empty()) return;
  shown.names[Slot::Main]->SetText(UpperCase(GetText(Texts::noMainWeapon)));  // the set can't be chosen
  Show(shown.names[Slot::Main]);
}
void WeaponInfoUI::OnClick_ChangeWeaponSet(int set) {
  const Ref<Character>& me = Character::MyPlayer;
  if (!me || !Owns(set) || set < 0 || size_t(set) >= sets.size() || sets[size_t(set)][Slot::Main].empty()) return;
  me->Inven->ChangeType(Inventory::TypeValue(set));
  if (Util::IsTraining() && me->Status.IsAlive()) me->Inven->Revive();
  OpenSets(false);
}
