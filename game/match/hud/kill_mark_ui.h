#pragma once
#include "engine/ui/image.h"
#include "game/engine.h"

// Praises headshots and several kills in a row.
struct KillMarkUI : Component {
  Ref<Image> mark;

  void SetKillMarkUI(bool isHead);

 private:
  Routine ShowMark();
  int kills = 0;  // in a row
  RoutineHandle shown;
};
