#pragma once
#include <glm/glm.hpp>
#include <string>

// Characters with what they wear and hold, side by side in rows: "SAS B2001 A0110; SDU". Answers with the width and
// height that they take, standing on 0; nothing when the first is no character's name. `side` is a colour, if they have
// one.
glm::vec2 People(const std::string& who, size_t columns, float yaw, const std::string& side);
