#pragma once
#include <string>
#include <string_view>

namespace engine {

// A setting for a run, given as --set name=value or as a line name=value in the file "settings" of the data folder.
// Each is declared in one line:
//   static const Setting port{"session_port", 27930, 1, 65535, "port of the session server"};
class Setting {
 public:
  Setting(const char* name, const char* value, const char* description);
  Setting(const char* name, double value, double min, double max, const char* description);
  const std::string& Text() const;
  double Number() const;

 private:
  const struct KnownSetting& setting;
};

struct Settings {
  static const std::string& Text(std::string_view name);  // of another source file; throws if there is no such setting
  static double Number(std::string_view name);

  static bool Set(std::string_view name, std::string_view value);  // logs and returns false if the value is invalid
  static bool Set(std::string_view nameAndValue);                  // "name=value"
  static void ReadFile();                                          // resets the settings that the file doesn't contain
  static std::string List();                                       // name=value and description, one per line
};

}  // namespace engine
