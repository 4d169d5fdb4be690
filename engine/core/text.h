#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// Texts are UTF-8. Lengths that players and servers speak of count UTF-16 units.
size_t Utf16Length(std::string_view text);
std::string_view Utf16Prefix(std::string_view text, size_t units);  // never cuts a character in two
char32_t NextCharacter(std::string_view& text);                     // takes it off the front; broken bytes read as U+FFFD
void AppendCharacter(std::string& text, char32_t character);
std::string CleanUtf8(std::string_view bytes);
std::string_view Trim(std::string_view text);  // without the blanks, tabs and line ends around it

bool SameIgnoringCase(std::string_view a, std::string_view b);  // Latin letters only: names of assets and enumerations
std::string LowerCase(std::string_view text);

}  // namespace engine
