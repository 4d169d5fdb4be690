#pragma once
#include <functional>
#include <span>

#include "game/common/data/game_optione.h"

// Connects widgets with settings: every OptionButtons and OptionSliderBar in a screen shows the setting of the same
// name and saves the player's choice.
struct OptionBinding {
  using OnChange = std::function<void(const Option&, bool isNew)>;  // after every choice; isNew = the value has changed
  static void Connect(
      const Object& screen, const OnChange& onChange = [](const Option&, bool) {});
  static void Show(const Object& screen);
  static void Reset(const Object& part, std::span<const Option* const> except);  // to the defaults
};
