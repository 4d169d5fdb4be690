#pragma once
#include "game/engine.h"

// For operations that others call already, of screens that are still to come.
inline void NotBuiltYet(const char* what) { Log::Once(std::string(what) + ": not built yet"); }
