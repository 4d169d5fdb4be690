/*
 * Turns the command line into Options with two tables: one of switches that set a flag, one of
 * options that pass the next word to a function, which stores it and returns whether it is valid.
 * An unknown word or a rejected value throws, so no partly read Options is returned. A repeated
 * option overwrites the earlier value, except that --set collects them.
 */
#include "options.h"

#include <cstdio>
#include <functional>
#include <map>
#include <stdexcept>

namespace engine {

const char* const Options::usage = R"(
  --scene NAME         starts with this scene, or with any template of the content by its path
  --set NAME=VALUE     changes a setting for this run
  --settings           lists all settings and exits
  --data FOLDER        folder for settings, preferences and downloads
  --size 1920x1080     resolution of the device instead of the display's; scenes are drawn at half of it
  --device desktop     keyboard and mouse; or phone: touch, with the mouse as a finger
  --console            reads commands from standard input; "help" lists them
  --headless           runs without a window
  --content FOLDER     folder of the game's content
)";

Options Options::Read(int argc, char** argv) {
  Options o;
  const std::map<std::string, bool*> switches = {
      {"--headless", &o.headless}, {"--console", &o.console}, {"--settings", &o.settings}, {"--help", &o.help}};
  auto text = [](std::string& to) {
    // `to` is the field of o itself, so the function stays usable after text has returned.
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
         // An unknown name leads to a throw below, so this value is then dropped.
         o.device = DeviceKind(kind);
         return known;
       }},
  };
  for (int i = 1; i < argc; ++i) {
    const std::string word = argv[i];
    if (auto s = switches.find(word); s != switches.end()) {
      *s->second = true;
    } else if (auto v = values.find(word); v == values.end()) {
      throw std::invalid_argument("unknown option " + word);
    } else if (++i == argc || std::string_view(argv[i]).starts_with("--") || !v->second(argv[i])) {
      // The tests run in this order so that argv[i] is read only if it exists. "--scene --console"
      // ends here too, as a value can't start with "--".
      throw std::invalid_argument(word + " has a missing or invalid value; see --help");
    }
  }
  return o;
}
}  // namespace engine
