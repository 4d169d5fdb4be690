#pragma once
#include <optional>

#include "game/engine.h"

// The touch buttons of a match, in the order of the screen. Their names are part of the keys in the saved settings.
ENUM(eGameButtonType, int, Shot, Reload, Sit, Jump, Zoom, Interaction, Set, Walk, Reverse, Move, WeaponInfo, Main,
     Knife, Bomb, UseInfo, Option, Shot2, Count)

struct ButtonSettingData {
  bool isHide = false;
  float btnScale = 1, btnOpacity = 1;
  glm::vec2 btnPosition{0};
};

// Position, size and opacity of the touch buttons. Two layouts are stored: the game's default and the player's own.
struct ButtonLayout : std::array<ButtonSettingData, size_t(eGameButtonType::Count)> {
  enum Slot { Default, Own };
  static constexpr float minScale = .35f, maxScale = 2.95f, minOpacity = .2f;

  // Values that can't be read, or would make a button unusable, are taken from `authored`.
  static std::optional<ButtonLayout> Load(Slot slot, const ButtonLayout& authored);
  static ButtonLayout LoadCurrent(
      const ButtonLayout& authored);  // stores `authored` as Default if there is no layout yet
  void Save(Slot slot) const;
};
