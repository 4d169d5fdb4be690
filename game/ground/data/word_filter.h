#pragma once
#include <string>

// Puts asterisks in place of the words that nobody shall read here, wherever they stand and however they are written.
std::string MaskWords(std::string text);
