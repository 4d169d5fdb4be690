#pragma once
#include <string>
#include <string_view>

namespace engine {

// Small things that the game remembers from one run to the next. What was never set reads as 0 or "".
struct Preferences {
  static bool Has(std::string_view name);
  static int Int(std::string_view name);
  static float Float(std::string_view name);
  static std::string Text(std::string_view name);
  static void SetInt(std::string_view name, int value);
  static void SetFloat(std::string_view name, float value);
  static void SetText(std::string_view name, std::string_view value);
  static void Delete(std::string_view name);
  static void Save();   // at once, if there is something new
  static void Close();  // at the end of the run: whoever begins another one reads anew
};

}  // namespace engine
