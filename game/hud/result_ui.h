#pragma once
#include "game/ui/ui_base.h"

// How the match has ended and what it has earned. The players and the sides' scores are those of the match.
struct ResultUI : UIBase {
  void Init() {}
};
