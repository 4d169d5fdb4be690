#include "console.h"

#include <algorithm>
#include <charconv>
#include <deque>
#include <mutex>
#include <stdexcept>
#include <vector>

#include "app.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/input/devices.h"

namespace engine {
namespace {

struct Refused : std::runtime_error {
  using runtime_error::runtime_error;
};

// The words behind a command, taken one by one.
class Words {
 public:
  explicit Words(std::string_view line) : rest(line) { SkipBlanks(); }
  bool IsEmpty() const { return rest.empty(); }
  std::string_view Rest() { return std::exchange(rest, {}); }
  std::string_view Next(const char* wanted) {
    if (rest.empty()) throw Refused(std::string("say ") + wanted);
    const std::string_view word = rest.substr(0, rest.find(' '));
    rest.remove_prefix(word.size());
    SkipBlanks();
    return word;
  }
  float Number(const char* wanted) {
    const std::string_view word = Next(wanted);
    float number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error != std::errc() || end != word.data() + word.size()) throw Refused(std::string(word) + " is no number");
    return number;
  }
  glm::vec2 Pair(const char* wanted) {
    const float x = Number(wanted);
    return {x, Number(wanted)};
  }

 private:
  void SkipBlanks() { rest.remove_prefix(std::min(rest.find_first_not_of(' '), rest.size())); }
  std::string_view rest;
};

void Frames(int count) {
  for (int i = 0; i < count && !World::IsQuitting(); ++i) App::Frame();
}
void PassInput() {  // until all that was pressed has been seen
  do Frames(1);
  while (Devices::HasMore());
}

std::string Wait(Words& words) { return Frames(int(words.Number("how many frames"))), ""; }

std::string Touch(Words& words) {
  using PointerPhase = PointerEvent::Phase;
  const int finger = int(words.Number("which finger"));
  const std::string_view what = words.Next("down, move, up or cancel");
  const PointerPhase phase = what == "down"     ? PointerPhase::Down
                             : what == "move"   ? PointerPhase::Move
                             : what == "up"     ? PointerPhase::Up
                             : what == "cancel" ? PointerPhase::Cancel
                                                : throw Refused("down, move, up or cancel?");
  static glm::vec2 last;  // where it went up, unless told
  if (!words.IsEmpty() || phase < PointerPhase::Up) last = words.Pair("where: x y");
  Devices::Finger(finger, phase, last);
  return PassInput(), "";
}
std::string PressKey(Words& words) {
  const std::string_view name = words.Next("which key");
  long key = 0;
  if (!TableOf(Key{}).Find(name, key)) throw Refused("no key " + std::string(name));
  const std::string_view way = words.IsEmpty() ? "" : words.Next("");
  if (way != "up") Devices::Press(Key(key), true);
  if (way != "down") Devices::Press(Key(key), false);
  return PassInput(), "";
}
std::string MoveMouse(Words& words) { return Devices::MouseBy(words.Pair("how far: right down")), PassInput(), ""; }
std::string Turn(Words& words) {
  const glm::vec2 xy = words.Pair("radians a second about x, y and z");
  return Devices::Turn({xy, words.Number("radians a second about x, y and z")}), PassInput(), "";
}
std::string Shot(Words& words) {
  if (!App::SavePicture(std::string(words.Next("which file")))) throw Refused("nothing can draw here");
  return "";
}

// What the log said since somebody last asked.
class Heard {
 public:
  Heard() {
    Log::Listen([this](std::string_view line) {
      std::lock_guard lock(mutex);
      lines.emplace_back(line);
      if (lines.size() > 10000) lines.pop_front();
    });
  }
  std::string Take() {
    std::lock_guard lock(mutex);
    std::string all;
    for (const std::string& line : std::exchange(lines, {})) all += line + "\n";
    return all;
  }

 private:
  std::mutex mutex;
  std::deque<std::string> lines;
};
Heard& TheLog() {
  static Heard* heard = new Heard;  // other threads may still write at the very end
  return *heard;
}

std::string Help(Words&);
struct Command {
  const char *name, *use;
  std::string (*run)(Words&);
};
const Command commands[] = {
    {"wait", "30: lets 30 frames pass", Wait},
    {"touch", "1 down 200 400: a finger on the picture; move, up, cancel", Touch},
    {"key", "w [down or up]", PressKey},
    {"mouse", "12 -4: moves it right and down", MoveMouse},
    {"turn", "0 0.5 0: turns the device", Turn},
    {"shot", "FILE.png: what the player sees now", Shot},
    {"log", "what happened since the last asking", [](Words&) { return TheLog().Take(); }},
    {"quit", "ends the game", [](Words&) { return World::Quit(), std::string(); }},
    {"help", "this list", Help},
};
std::string Help(Words&) {
  std::string all;
  for (const Command& c : commands) all += std::string(c.name) + " " + c.use + "\n";
  return all;
}
}  // namespace

std::string Console::Run(std::string_view line) {
  TheLog();
  Words words(line);
  if (words.IsEmpty()) return "ok";
  const std::string_view name = words.Next("a command");
  const auto command = std::find_if(std::begin(commands), std::end(commands), [&](const Command& c) { return c.name == name; });
  if (command == std::end(commands)) return "error: no command " + std::string(name) + "; see help";
  try {
    const std::string answer = command->run(words);
    return words.IsEmpty() ? answer + "ok" : "error: too much: " + std::string(words.Rest());
  } catch (const std::exception& e) {
    return std::string("error: ") + e.what();
  }
}
}  // namespace engine
