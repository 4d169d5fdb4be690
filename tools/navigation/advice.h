// Checks a map against the design rules (docs/maps.md).
#pragma once
#include "survey.h"

// Prints statistics in one line, then the places that violate the rules, the worst first.
void PrintAdvice(const std::string& name, const engine::Object& map, const Survey& survey);
