#pragma once
#include <string>
#include <string_view>

namespace engine {

// What a start can be told: --set name=value, or a line name=value in the data folder's file "settings". One line each:
//   static const Setting port{"session_port", 27930, 1, 65535, "of the session server"};
class Setting {
 public:
  Setting(const char* name, const char* value, const char* description);
  Setting(const char* name, double value, double least, double most, const char* description);
  const std::string& Text() const;
  double Number() const;

 private:
  const struct KnownSetting& known;
};

struct Settings {
  static const std::string& Text(std::string_view name);  // of another file; throws when there is no such setting
  static double Number(std::string_view name);

  static bool Set(std::string_view name, std::string_view value);  // false, with a line in the log: no such value
  static bool Set(std::string_view nameAndValue);                  // parted by =
  static void ReadFile();                                          // and what it does not name is as usual
  static std::string List();                                       // name=value and what it is, one a line
};

}  // namespace engine
