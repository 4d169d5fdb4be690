#pragma once
#include <glm/glm.hpp>
#include <string>

// All models of a folder side by side at equal scale, or each as large as its place, turned as if looked at from there;
// their names are printed row by row. Answers with the width and height of the whole, whose middle is 0, in metres.
glm::vec2 Sheet(const std::string& folder, size_t columns, float yaw, float pitch, bool filled);
