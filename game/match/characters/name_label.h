#pragma once
#include "engine/ui/world_label.h"
#include "game/engine.h"

struct Character;

std::string NameOf(const Character& body);  // as shown to players; all training targets share one name

// The name above another player's head: always shown for teammates, with health and distance; for enemies only while
// aimed at. Walls don't hide it.
struct NameLabel : Component {
  Ref<WorldLabel> text;

  void Of(Character& body);
  void SetColour(Colour colour);

  void Enabled() override { shown = {-1, -1}; }
  void Frame() override;

 private:
  Ref<Character> owner;
  bool isTeamMate = false;
  glm::ivec2 shown{-1, -1};  // health, metres
};
