#include "game/match/hud/button_layout.h"

#include <fmt/format.h>

#include "engine/app/preferences.h"

namespace {
constexpr glm::vec2 farthest{1920, 1080};  // max distance from the anchor

std::string KeyOf(size_t button, const char* what, ButtonLayout::Slot slot) {
  return fmt::format("{}{}2_{}", NameOf(eGameButtonType(button)), what, int(slot));
}
// Also replaces NaN.
float Within(const std::string& key, float least, float most, float otherwise) {
  const float kept = Preferences::Has(key) ? Preferences::Float(key) : otherwise;
  return kept >= least && kept <= most ? kept : otherwise;
}
}  // namespace

std::optional<ButtonLayout> ButtonLayout::Load(Slot slot, const ButtonLayout& authored) {
  if (!Preferences::Has(KeyOf(0, "PosX", slot))) return {};
  ButtonLayout layout = authored;
  for (size_t i = 0; i < layout.size(); ++i) {
    ButtonSettingData& one = layout[i];
    one.btnPosition.x = Within(KeyOf(i, "PosX", slot), -farthest.x, farthest.x, one.btnPosition.x);
    one.btnPosition.y = Within(KeyOf(i, "PosY", slot), -farthest.y, farthest.y, one.btnPosition.y);
    one.btnScale = Within(KeyOf(i, "Scale", slot), leastScale, mostScale, one.btnScale);
    one.btnOpacity = Within(KeyOf(i, "Opacity", slot), leastOpacity, 1, one.btnOpacity);
    one.isHide = Preferences::Int(KeyOf(i, "Active", slot)) == 1;
  }
  return layout;
}
ButtonLayout ButtonLayout::InUse(const ButtonLayout& authored) {
  if (auto own = Load(Own, authored)) return *own;
  if (auto first = Load(Default, authored)) return *first;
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
