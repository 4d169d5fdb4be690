#pragma once
#include "engine/ui/image.h"
#include "game/engine.h"

// What the player looks through: the marksman's scope, or that of a rifle.
struct Scopes : Component {
  std::array<Ref<Object>, 7> ScopeUIs;  // the first is the marksman's
  Ref<Image> reticle;                   // of that one

  void SetAssaultScope(bool isSniper, const std::string& weapon);  // false and none: he looks with his own eyes
  void Prepare(const std::string& weapon);                         // before he looks through it
  void Kick();                                                     // a shot throws it back at his eye
  glm::vec2 Through(glm::vec2 at) const;  // from the middle: where that is seen, or the way to it

 private:
  Routine MakePictures(Ref<Object> scope);
  Routine ThrowBack(float part);
  Running thrownBack;
};
