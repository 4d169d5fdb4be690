// What is wrong with a map, and how it plays.
#pragma once
#include "survey.h"

// Names each fault in a line, then the map's figures. True: nothing is wrong.
bool Check(const std::string& name, const engine::Object& map, const Survey& survey);
