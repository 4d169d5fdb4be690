#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Texts are UTF-8. Length limits of the UI and the servers count UTF-16 units.
size_t Utf16Length(std::string_view text);
std::string_view Utf16Prefix(std::string_view text, size_t units);  // never splits a character
char32_t NextCharacter(std::string_view& text);  // removes it from the front; invalid bytes read as U+FFFD
void AppendCharacter(std::string& text, char32_t character);
std::string_view Trim(std::string_view text);  // removes white space at both ends
// Splits off the part before the first of the separators, and removes that separator too.
std::string_view NextPart(std::string_view& rest, std::string_view separators);

// Numbers separated by spaces or commas. Returns false or nullopt if there is anything else.
bool ReadNumbers(std::string_view text, float* to, int count);  // exactly `count` numbers
std::optional<std::vector<float>> ReadNumbers(std::string_view text);

bool SameIgnoringCase(std::string_view a, std::string_view b);  // ASCII letters only
std::string LowerCase(std::string_view text);

}  // namespace engine
