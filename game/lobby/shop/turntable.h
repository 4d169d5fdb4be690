#pragma once
#include "engine/render/models/renderer.h"
#include "game/lobby/common/lobby_character.h"

// On one side of a popup, large, before the character's camera: a model that turns while the character steps aside, or
// the character himself in what he tries on. The element has the picture "Images/UI/character".
struct Turntable : Component {
  float side = -408, height = -36;  // of its middle, in units from that of the screen
  float wide = 780;

  void Put(Asset<Model> model);  // none: the character comes back
  void PutCharacter();
  void Frame() override;
  void Disabled() override { Put(nullptr); }

 private:
  Ref<Object> thing;
  bool characterWasThere = false;
  std::optional<LobbyCharacter::Page> cameFrom;  // the character, who stands here now
  float time = 0;
};
