#pragma once
#include <string>

// Replaces banned words with asterisks, ignoring case, also inside other words.
std::string MaskWords(std::string text);
