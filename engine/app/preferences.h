#pragma once
#include <string>
#include <string_view>

namespace engine {

// Small values that are kept between runs. Missing ones read as 0 or "".
struct Preferences {
  static bool Has(std::string_view name);
  static int Int(std::string_view name);
  static float Float(std::string_view name);
  static std::string Text(std::string_view name);
  static void SetInt(std::string_view name, int value);
  static void SetFloat(std::string_view name, float value);
  static void SetText(std::string_view name, std::string_view value);
  static void Delete(std::string_view name);
  static void Save();   // writes the file if anything has changed
  static void Close();  // saves; the next use reads the file again
};

}  // namespace engine
