#pragma once
#include <glm/glm.hpp>
#include <string>

// Creates characters with clothes and weapons in rows: "SAS B2001 A0110; SDU". Their feet are at height 0. Returns the
// width and height of all, or 0 if a name isn't a character's. `side` is the team colour, or empty.
glm::vec2 CreateCharacters(const std::string& who, size_t columns, float yaw, const std::string& side);
