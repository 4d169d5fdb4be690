/*
 * Keeps the layouts of the touch buttons in the preferences, with one key for each button, value
 * and slot. LoadCurrent prefers the player's own layout, then the stored default, and otherwise
 * stores the authored one as default. Load and Save have to agree on the keys, which both get from
 * KeyOf.
 */
#include "game/match/hud/button_layout.h"

#include <fmt/format.h>

#include "engine/app/preferences.h"

namespace {
constexpr glm::vec2 maxPosition{1920, 1080};  // from the anchor

// The number at the end is the slot: the horizontal position of the first button is "ShotPosX2_0"
// in Default and "ShotPosX2_1" in Own.
std::string KeyOf(size_t button, const char* what, ButtonLayout::Slot slot) {
  return fmt::format("{}{}2_{}", NameOf(eGameButtonType(button)), what, int(slot));
}
// Also replaces NaN.
float ReadInRange(const std::string& key, float min, float max, float fallback) {
  const float value = Preferences::Has(key) ? Preferences::Float(key) : fallback;
  // A value out of range is replaced, not clamped: a stored scale of 5 gives the fallback, not
  // 2.95.
  return value >= min && value <= max ? value : fallback;
}
}  // namespace

std::optional<ButtonLayout> ButtonLayout::Load(Slot slot, const ButtonLayout& authored) {
  // Save writes all buttons, so the first key tells whether the slot was ever stored.
  if (!Preferences::Has(KeyOf(0, "PosX", slot))) return {};
  ButtonLayout layout = authored;
  for (size_t i = 0; i < layout.size(); ++i) {
    ButtonSettingData& one = layout[i];
    one.btnPosition.x = ReadInRange(KeyOf(i, "PosX", slot), -maxPosition.x, maxPosition.x, one.btnPosition.x);
    one.btnPosition.y = ReadInRange(KeyOf(i, "PosY", slot), -maxPosition.y, maxPosition.y, one.btnPosition.y);
    one.btnScale = ReadInRange(KeyOf(i, "Scale", slot), minScale, maxScale, one.btnScale);
    one.btnOpacity = ReadInRange(KeyOf(i, "Opacity", slot), minOpacity, 1, one.btnOpacity);
    // Despite the key's name, 1 means hidden, since Save stores isHide under it.
    one.isHide = Preferences::Int(KeyOf(i, "Active", slot)) == 1;
  }
  return layout;
}
ButtonLayout ButtonLayout::LoadCurrent(const ButtonLayout& authored) {
  if (auto own = Load(Own, authored)) return *own;
  if (auto standard = Load(Default, authored)) return *standard;
  authored.Save(Default);
  return authored;
}
void ButtonLayout::Save(Slot slot) const {
  for (size_t i = 0; i < size(); ++i) {
    const ButtonSettingData& one = (*this)[i];
    Preferences::SetFloat(KeyOf(i, "PosX", slot), one.btnPosition.x);
    Preferences::SetFloat(KeyOf(i, "PosY", slot), one.btnPosition.y);
    Preferences::SetFloat(KeyOf(i, "PosZ", slot), 0);
    Preferences::SetInt(KeyOf(i, "Active", slot), one.isHide);
    Preferences::SetFloat(KeyOf(i, "Scale", slot), one.btnScale);
    Preferences::SetFloat(KeyOf(i, "Opacity", slot), one.btnOpacity);
  }
  Preferences::Save();
}
