#pragma once
#include <string>

void CopyBannedWords();  // to the file "db" in the data folder

// Replaces banned words with asterisks, ignoring case, also inside other words.
std::string MaskWords(std::string text);
