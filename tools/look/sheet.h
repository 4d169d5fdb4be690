#pragma once
#include <glm/glm.hpp>
#include <string>

// Creates all models of a folder side by side, at the same scale or each as large as its cell, and prints their names
// row by row. The sheet is centred at 0. Returns its width and height in metres.
glm::vec2 CreateModelSheet(const std::string& folder, size_t columns, float yaw, float pitch, bool filled);
