#pragma once
#include "engine/ui/image.h"
#include "game/engine.h"

// The scope that the player looks through: that of a sniper rifle, or a smaller one on another gun.
struct Scopes : Component {
  std::array<Ref<Object>, 7> ScopeUIs;  // the first is the sniper scope
  Ref<Image> reticle;                   // of the sniper scope

  void SetAssaultScope(bool isSniper, const std::string& weapon);  // false and "" = no scope
  void Prepare(const std::string& weapon);                         // loads the pictures of its scope in advance
  void Kick();                                                     // recoil of a shot
  // Where the scope shows a point of the screen; its edge if the point is hidden. Relative to the centre.
  glm::vec2 Through(glm::vec2 at) const;

 private:
  Routine LoadPictures(Ref<Object> scope);
  Routine Enlarge(float share);
  RoutineHandle enlarging;
};
