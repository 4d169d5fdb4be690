#pragma once
#include <string>
#include <string_view>

// Text from outside: what is no UTF-8 becomes the replacement character, before it can reach fonts, maps or logs.
std::string ValidUtf8(std::string_view text);
void ReplaceBrokenUtf8(std::string& text);
