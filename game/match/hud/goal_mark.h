#pragma once
#include "engine/ui/apart.h"
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Where a point of the scene is seen, in units from the middle of the screen.
struct SeenPoint {
  glm::vec2 at{0};  // behind the eye: the way to it
  bool isBehind = false;

  SeenPoint(glm::vec3 point, glm::vec2 screen);
};

// Leads the player to a goal, and tells how far away it is. Where he doesn't see that, it stays at the edge and points
// there.
struct GoalMark : Component {
  enum Sign { PlaceA, PlaceB, Charge, WayOut, Loot, Home, Target, SignCount };

  std::array<Ref<Object>, SignCount> signs;
  Ref<Label> metres;
  Ref<Object> beyond;

  void LeadTo(Ref<Object> goal, Sign sign);  // none: it is gone
  void Follow(Apart& others);

 private:
  Ref<Object> goal;
  int away = -1;  // metres, as shown
};

// All that the mission has at the moment.
struct GoalMarks : Component {
  std::array<Ref<GoalMark>, 2> marks;

  void LeadNowhere();
  const Apart& Places() const { return apart; }  // what they take of the screen
  void LateFrame() override;

 private:
  Apart apart;
};
