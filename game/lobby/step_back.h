#pragma once
#include "game/ui/ui_base.h"

// Closes a screen of the lobby the way the back button does.
void StepBack(UIBase& screen);
