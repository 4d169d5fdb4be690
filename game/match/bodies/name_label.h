#pragma once
#include "engine/ui/world_label.h"
#include "game/engine.h"

struct Character;

std::string NameOf(const Character& body);  // what players read: a target is called one

// The name over another player's head: a team mate's always, with his health and how far away he is; an enemy's only
// while he is aimed at. No corner cuts it.
struct NameLabel : Component {
  Ref<WorldLabel> text;

  void Of(Character& body);
  void SetColour(Colour colour);

  void Enabled() override { shown = {-1, -1}; }
  void Frame() override;

 private:
  Ref<Character> owner;
  bool isMate = false;
  glm::ivec2 shown{-1, -1};  // health and metres
};
