#pragma once
#include <functional>
#include <span>

#include "game/ground/data/game_optione.h"

// Settings on a screen: whatever OptionButtons and OptionSliderBar below it are called like one show what is kept of
// it, and keep what the player chooses.
struct KeptOptions {
  using Felt = std::function<void(const Option&, bool isNew)>;  // after each choice, also when it is shown again
  static void Connect(
      const Object& screen, const Felt& felt = [](const Option&, bool) {});
  static void Show(const Object& screen);
  static void Reset(const Object& part, std::span<const Option* const> except);  // as a new player has them
};
