#include "options.h"

#include <cstdio>
#include <functional>
#include <map>
#include <stdexcept>

namespace engine {

const char* const Options::usage = R"(
  --scene NAME         begins there: a scene, or a template of the content by its path
  --set NAME=VALUE     changes a setting for this run
  --settings           lists all settings and ends
  --data FOLDER        keeps settings, preferences and downloads there
  --size 1920x1080     of the device; scenes are drawn half as large
  --device desktop     keys and mouse; or phone: touches, and the mouse is a finger
  --console            takes commands from standard input; "help" lists them
  --headless           without a window
  --content FOLDER     with all that is authored
)";

Options Options::Read(int count, char** words) {
  Options o;
  const std::map<std::string, bool*> switches = {
      {"--headless", &o.headless}, {"--console", &o.console}, {"--settings", &o.settings}, {"--help", &o.help}};
  auto text = [](std::string& to) {
    return [&to](const std::string& v) {
      to = v;
      return true;
    };
  };
  const std::map<std::string, std::function<bool(const std::string&)>> values = {
      {"--scene", text(o.scene)},
      {"--data", text(o.data)},
      {"--content", text(o.content)},
      {"--set",
       [&](auto& v) {
         o.set.push_back(v);
         return true;
       }},
      {"--size", [&](auto& v) { return std::sscanf(v.c_str(), "%dx%d", &o.size.x, &o.size.y) == 2; }},
      {"--device",
       [&](auto& v) {
         long kind = 0;
         const bool known = TableOf(DeviceKind{}).Find(v, kind);
         o.device = DeviceKind(kind);
         return known;
       }},
  };
  for (int i = 1; i < count; ++i) {
    const std::string word = words[i];
    if (auto s = switches.find(word); s != switches.end()) {
      *s->second = true;
    } else if (auto v = values.find(word); v == values.end()) {
      throw std::invalid_argument("unknown option " + word);
    } else if (++i == count || std::string_view(words[i]).starts_with("--") || !v->second(words[i])) {
      throw std::invalid_argument(word + " wants something else; see --help");
    }
  }
  return o;
}
}  // namespace engine
