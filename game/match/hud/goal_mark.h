#pragma once
#include "engine/ui/label_placer.h"
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Where a point of the scene is on the screen, in units from the centre.
struct ScreenPoint {
  glm::vec2 at{0};  // for a point behind the camera: direction to it
  bool isBehind = false;

  ScreenPoint(glm::vec3 point, glm::vec2 screen);
};

// Leads the player to a goal and shows its distance. If the goal is out of view, the mark stays at the edge of the
// screen and points there.
struct GoalMark : Component {
  enum Sign { PlaceA, PlaceB, Bomb, WayOut, Loot, Home, Target, SignCount };

  std::array<Ref<Object>, SignCount> signs;
  Ref<Label> metres;
  Ref<Object> beyond;

  void LeadTo(Ref<Object> goal, Sign sign);  // null hides the mark
  void Follow(LabelPlacer& others);

 private:
  Ref<Object> goal;
  int shownMetres = -1;
};

// The marks of a mission's current goals.
struct GoalMarks : Component {
  std::array<Ref<GoalMark>, 2> marks;

  void HideMarks();
  const LabelPlacer& Places() const { return apart; }  // areas that they cover on the screen
  void LateFrame() override;

 private:
  LabelPlacer apart;
};
