#pragma once
#include <string>

#include "engine/assets/template.h"

// Creates copies of a template side by side, each frozen at its own time. Parameters before the ; are set half a second
// before the film starts, the others when it starts. Characters hold the weapon.
engine::Object* CreateFilm(const engine::Template& made, const std::string& moments, const std::string& parameters,
                           float yaw, bool falls, const std::string& weapon);
