// Finds errors in a map.
#pragma once
#include "survey.h"

// Prints one line per error. Returns true if there are none.
bool Check(const std::string& name, const engine::Object& map, const Survey& survey);
