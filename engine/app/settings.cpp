/*
 * Keeps a table of named settings for the whole process. Setting objects add their entries when
 * constructed and then refer to them directly, so they see later changes without a lookup; map
 * entries don't move when others are added. ReadFile restores the defaults and applies the file's
 * lines through Set, so values for a single run must be set after it.
 */
#include "settings.h"

#include <fmt/format.h>

#include <charconv>
#include <map>
#include <stdexcept>

#include "data_folder.h"
#include "engine/core/log.h"
#include "engine/core/text.h"

namespace engine {

struct KnownSetting {
  std::string text;
  const char* description = "";
  bool isNumber = false;
  double number = 0, min = 0, max = 0;
  // The constructors below leave the last two fields out, so they copy the text and number given
  // before them.
  std::string defaultText = text;
  double defaultNumber = number;
};

namespace {
auto& All() {  // function-local static: must exist before the first static Setting
  static std::map<std::string, KnownSetting, std::less<>> all;
  return all;
}
const KnownSetting& Find(std::string_view name) {
  auto found = All().find(name);
  if (found == All().end()) throw std::logic_error("unknown setting " + std::string(name));
  return found->second;
}
}  // namespace

Setting::Setting(const char* name, const char* value, const char* description)
    : setting(All()[name] = {value, description}) {}
Setting::Setting(const char* name, double value, double min, double max, const char* description)
    : setting(All()[name] = {fmt::format("{}", value), description, true, value, min, max}) {}
const std::string& Setting::Text() const { return setting.text; }
double Setting::Number() const { return setting.number; }

const std::string& Settings::Text(std::string_view name) { return Find(name).text; }
double Settings::Number(std::string_view name) { return Find(name).number; }

bool Settings::Set(std::string_view name, std::string_view value) {
  auto found = All().find(name);
  if (found == All().end()) {
    Log::Line("unknown setting {}", name);
    return true;  // servers that have been running since before an update may still use a removed one
  }
  KnownSetting& setting = found->second;
  if (setting.isNumber) {
    double number = 0;
    auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    // The whole value must be a number: for "12ms", end stops at the m. The negated range test
    // also rejects NaN, for which both comparisons are false.
    if (error != std::errc() || end != value.data() + value.size() ||
        !(number >= setting.min && number <= setting.max)) {
      Log::Line("{}={}: must be a number from {} to {}", name, value, setting.min, setting.max);
      return false;
    }
    setting.number = number;
  }
  setting.text = value;
  return true;
}
bool Settings::Set(std::string_view nameAndValue) {
  // Takes the name off the front of nameAndValue, which leaves just the value for the next line.
  const std::string_view name = Trim(NextPart(nameAndValue, "="));
  return Set(name, Trim(nameAndValue));
}
void Settings::ReadFile() {
  for (auto& [name, setting] : All()) {  // there may have been another game in this process
    setting.text = setting.defaultText;
    setting.number = setting.defaultNumber;
  }
  // The views below point into text, so it must outlive the loop.
  const std::string text = DataFolder::Read("settings").value_or("");
  for (std::string_view rest = text; !rest.empty();) {
    const std::string_view line = Trim(NextPart(rest, "\n"));
    if (!line.empty() && line[0] != '#') Set(line);
  }
}
std::string Settings::List() {
  // Sorted by name, as the map is; a name and value longer than 44 characters isn't cut.
  std::string list;
  for (auto& [name, setting] : All())
    list += fmt::format("{:<44} {}\n", name + "=" + setting.text, setting.description);
  return list;
}
}  // namespace engine
