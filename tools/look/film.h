#pragma once
#include <string>

#include "engine/assets/template.h"

// Copies of a template side by side as the camera sees them, each stopped at its own moment. What stands before the ;
// in the parameters has half a second to settle. Bodies hold the weapon.
engine::Object* Film(const engine::Template& made, const std::string& moments, const std::string& parameters, float yaw,
                     bool falls, const std::string& weapon);
