#pragma once
#include "engine/render/models/renderer.h"
#include "game/lobby/common/lobby_character.h"

// Shows something large on one side of a popup, in front of the character's camera: a turning model, while the
// character is hidden, or the character in the clothes being tried on. The element must show that camera's picture,
// "Images/UI/character".
struct Turntable : Component {
  float side = -408, height = -36;  // of the model's centre, from the centre of the screen, in canvas units
  float wide = 780;

  void Put(Asset<Model> model);  // null = brings the character back
  void PutCharacter();
  void Frame() override;
  void Disabled() override { Put(nullptr); }

 private:
  Ref<Object> modelObject;
  bool characterWasVisible = false;
  std::optional<LobbyCharacter::Page> previousPage;  // the character's previous page while it is shown here
  float time = 0;
};
