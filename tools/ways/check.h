// What is wrong with a map.
#pragma once
#include "survey.h"

// Names each fault in a line. True: there is none.
bool Check(const std::string& name, const engine::Object& map, const Survey& survey);
