// How a map plays.
#pragma once
#include "survey.h"

// Its figures in a line, then the places that stand against the rules for maps, the worst first.
void TellHowItPlays(const std::string& name, const engine::Object& map, const Survey& survey);
