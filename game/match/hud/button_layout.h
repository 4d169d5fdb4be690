#pragma once
#include <optional>

#include "game/engine.h"

// The touch buttons of a match, as the screen lists them; their names are part of what is kept.
ENUM(eGameButtonType, int, Shot, Reload, Sit, Jump, Zoom, Interaction, Set, Walk, Reverse, Move, WeaponInfo, Main,
     Knife, Bomb, UseInfo, Option, Shot2, Count)

struct ButtonSettingData {
  bool isHide = false;
  float btnScale = 1, btnOpacity = 1;
  glm::vec2 btnPosition{0};
};

// Where each of them lies, how large and how clear it is. Two are kept on the device: the one that the game came with,
// and the player's own.
struct ButtonLayout : std::array<ButtonSettingData, size_t(eGameButtonType::Count)> {
  enum Slot { Default, Own };
  static constexpr float leastScale = .35f, mostScale = 2.95f, leastOpacity = .2f;

  // What can't be read, or would leave a button unusable, is as `authored` has it.
  static std::optional<ButtonLayout> Load(Slot slot, const ButtonLayout& authored);
  static ButtonLayout InUse(const ButtonLayout& authored);  // keeps that when nothing is kept yet
  void Save(Slot slot) const;
};
