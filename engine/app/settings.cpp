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
  double number = 0, least = 0, most = 0;
  std::string usual = text;
  double usualNumber = number;
};

namespace {
auto& All() {  // function-local static: must exist before the first static Setting
  static std::map<std::string, KnownSetting, std::less<>> all;
  return all;
}
const KnownSetting& Find(std::string_view name) {
  auto found = All().find(name);
  if (found == All().end()) throw std::logic_error("no setting " + std::string(name));
  return found->second;
}
}  // namespace

Setting::Setting(const char* name, const char* value, const char* description)
    : known(All()[name] = {value, description}) {}
Setting::Setting(const char* name, double value, double least, double most, const char* description)
    : known(All()[name] = {fmt::format("{}", value), description, true, value, least, most}) {}
const std::string& Setting::Text() const { return known.text; }
double Setting::Number() const { return known.number; }

const std::string& Settings::Text(std::string_view name) { return Find(name).text; }
double Settings::Number(std::string_view name) { return Find(name).number; }

bool Settings::Set(std::string_view name, std::string_view value) {
  auto found = All().find(name);
  if (found == All().end()) {
    Log::Line("no setting {}", name);
    return true;  // servers that have been running since before an update may still use a removed one
  }
  KnownSetting& known = found->second;
  if (known.isNumber) {
    double number = 0;
    auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    if (error != std::errc() || end != value.data() + value.size() ||
        !(number >= known.least && number <= known.most)) {
      Log::Line("{}={}: a number from {} to {} is wanted", name, value, known.least, known.most);
      return false;
    }
    known.number = number;
  }
  known.text = value;
  return true;
}
bool Settings::Set(std::string_view both) {
  const std::string_view name = Trim(NextPart(both, "="));
  return Set(name, Trim(both));
}
void Settings::ReadFile() {
  for (auto& [name, known] : All()) {  // there may have been another game in this process
    known.text = known.usual;
    known.number = known.usualNumber;
  }
  const std::string text = DataFolder::Read("settings").value_or("");
  for (std::string_view rest = text; !rest.empty();) {
    const std::string_view line = Trim(NextPart(rest, "\n"));
    if (!line.empty() && line[0] != '#') Set(line);
  }
}
std::string Settings::List() {
  std::string list;
  for (auto& [name, known] : All()) list += fmt::format("{:<44} {}\n", name + "=" + known.text, known.description);
  return list;
}
}  // namespace engine
