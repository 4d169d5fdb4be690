#include "console.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <deque>
#include <map>
#include <mutex>
#include <stdexcept>
#include <vector>

#include "app.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/input/devices.h"
#include "engine/ui/find.h"

namespace engine {
namespace {

constexpr int pressingFinger = -2;  // not used by `touch`

struct Refused : std::runtime_error {
  using runtime_error::runtime_error;
};

// The arguments of a command.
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
  std::string_view Path() {  // a text in it may contain blanks: row["two words"]/join
    const size_t quote = rest.find("[\""), blank = rest.find(' ');
    if (quote > blank || quote == rest.npos) return Next("which control");
    const size_t from = std::min(rest.find("\"]", quote), rest.size());
    const std::string_view path = rest.substr(0, rest.find(' ', from));
    rest.remove_prefix(path.size());
    SkipBlanks();
    return path;
  }
  float Number(const char* wanted) {
    const std::string_view word = Next(wanted);
    float number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    // Also rejects NaN.
    const bool isNumber = error == std::errc() && end == word.data() + word.size() && std::abs(number) < 1e6f;
    if (!isNumber) throw Refused(std::string(word) + " is no number for this");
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
  for (int i = 0; i < count && !Application::IsQuitting(); ++i) App::Frame();
}
void PassInput() {  // runs frames until all queued input has been processed
  do Frames(1);
  while (Devices::HasMore() && !Application::IsQuitting());
}

// ---- UI

// Presses the middle of an element, as the player's finger or mouse would. If something covers it, that gets the press.
void PressAt(Object& element) {
  const glm::vec2 at = PressPoint(element);
  const std::string problem = WhyNotPressed(element);
  for (bool down : {true, false}) {
    if (Devices::Kind() == DeviceKind::Phone) {
      Devices::Finger(pressingFinger, down ? PointerEvent::Phase::Down : PointerEvent::Phase::Up, at);
    } else {
      Devices::MouseTo(at);
      Devices::Press(Key::MouseLeft, down);
    }
  }
  PassInput();
  if (!problem.empty()) throw Refused("it " + problem);
}
Object& Shown(std::string_view path) {
  const Found found = FindShown(path);
  if (!found.problem.empty()) throw Refused(found.problem);
  return *found.element;
}

std::string Expect(Words& words) {
  const std::string_view path = words.Path();
  const double until = Time::realNow + (words.IsEmpty() ? 10 : words.Number("how many seconds"));
  for (;;) {
    const Found found = FindShown(path);
    const std::string problem = found.element ? WhyNotPressed(*found.element) : found.problem;
    if (problem.empty()) return "";
    if (Time::realNow >= until || Application::IsQuitting())
      throw Refused(found.element ? std::string(path) + " " + problem : problem);
    Frames(1);
  }
}
std::string Press(Words& words) {
  PressAt(Shown(words.Path()));
  return "";
}
std::string Type(Words& words) {  // replaces the current text
  PressAt(Shown(words.Path()));
  for (Key key : {Key::Control, Key::A}) Devices::Press(key, true);
  for (Key key : {Key::A, Key::Control}) Devices::Press(key, false);
  if (words.IsEmpty()) {
    Devices::Press(Key::Delete, true);
    Devices::Press(Key::Delete, false);
  }
  Devices::Type(std::string(words.Rest()));
  PassInput();
  return "";
}
std::string Tree(Words& words) {
  std::string all;
  for (const ShownElement& e : ListShown(words.IsEmpty() ? nullptr : &Shown(words.Path()))) {
    const glm::ivec2 size = e.pixels.to - e.pixels.from;
    all += fmt::format("{} {} {},{} {}x{} \"{}\"\n", e.path, e.type, e.pixels.from.x, e.pixels.from.y, size.x, size.y,
                       e.text);
  }
  return all;
}

// ---- everything else

std::string Wait(Words& words) {
  Frames(int(words.Number("how many frames")));
  return "";
}

std::string Touch(Words& words) {
  using PointerPhase = PointerEvent::Phase;
  const int finger = int(words.Number("which finger"));
  const std::string_view what = words.Next("down, move, up or cancel");
  const PointerPhase phase = what == "down"     ? PointerPhase::Down
                             : what == "move"   ? PointerPhase::Move
                             : what == "up"     ? PointerPhase::Up
                             : what == "cancel" ? PointerPhase::Cancel
                                                : throw Refused("down, move, up or cancel?");
  static std::map<int, glm::vec2> last;  // position of each finger, for `up` without one
  if (!words.IsEmpty() || phase < PointerPhase::Up) last[finger] = words.Pair("where: x y");
  Devices::Finger(finger, phase, last[finger]);
  PassInput();
  return "";
}
std::string PressKey(Words& words) {
  const std::string_view name = words.Next("which key");
  long key = 0;
  if (!TableOf(Key{}).Find(name, key)) throw Refused("no key " + std::string(name));
  const std::string_view way = words.IsEmpty() ? "" : words.Next("");
  if (way != "up") Devices::Press(Key(key), true);
  if (way != "down") Devices::Press(Key(key), false);
  PassInput();
  return "";
}
std::string MoveMouse(Words& words) {
  Devices::MouseBy(words.Pair("how far: right down"));
  PassInput();
  return "";
}
std::string Turn(Words& words) {
  const glm::vec2 xy = words.Pair("radians a second about x, y and z");
  Devices::Turn({xy, words.Number("radians a second about x, y and z")});
  PassInput();
  return "";
}
std::string Shot(Words& words) {
  if (!App::SavePicture(std::string(words.Next("which file"))))
    throw Refused("nothing can draw here, or the file cannot be written");
  return "";
}

// Collects the log's lines since the last `log` command.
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
  static Heard* heard = new Heard;  // never destroyed: other threads may log until the very end
  return *heard;
}

std::string Help(Words&);
struct Command {
  const char *name, *use;
  std::function<std::string(Words&)> run;
};
std::vector<Command>& OfTheGame() {
  static std::vector<Command> all;
  return all;
}
const Command commands[] = {
    {"expect", "LoginUI/varnID_Login_button [10]: until it is shown and can be pressed, at most 10 seconds", Expect},
    {"press", "LoginUI/varnID_Login_button", Press},
    {"type", "LoginUI/VNH_ID veteran", Type},
    {"tree", "[LoginUI]: what is shown: path, class, place and size in pixels, text", Tree},
    {"wait", "30: lets 30 frames pass", Wait},
    {"touch", "1 down 200 400: a finger on the picture; move, up, cancel", Touch},
    {"key", "w [down or up]; back is Escape", PressKey},
    {"mouse", "12 4: moves it right and down", MoveMouse},
    {"turn", "0 0.5 0: turns the device", Turn},
    {"leave", "for another program",
     [](Words&) {
       Application::focused(false);
       Application::paused(true);
       return std::string();
     }},
    {"return", "to the game",
     [](Words&) {
       Application::paused(false);
       Application::focused(true);
       return std::string();
     }},
    {"shot",
     "FILE.png: what the player sees now, in all the device's pixels: places on it are twice those of touch and tree",
     Shot},
    {"log", "what happened since the last asking", [](Words&) { return TheLog().Take(); }},
    {"quit", "ends the game",
     [](Words&) {
       Application::Quit();
       return std::string();
     }},
    {"help", "this list", Help},
};
std::string Help(Words&) {
  std::string all;
  for (const Command& c : commands) all += std::string(c.name) + " " + c.use + "\n";
  for (const Command& c : OfTheGame()) all += std::string(c.name) + " " + c.use + "\n";
  return all;
}
const Command* FindCommand(std::string_view name) {
  const auto isIt = [&](const Command& c) { return c.name == name; };
  const auto own = std::find_if(std::begin(commands), std::end(commands), isIt);
  if (own != std::end(commands)) return own;
  const auto other = std::find_if(OfTheGame().begin(), OfTheGame().end(), isIt);
  return other == OfTheGame().end() ? nullptr : &*other;
}
}  // namespace

ConsoleCommand::ConsoleCommand(const char* name, const char* use, std::string (*answer)()) {
  OfTheGame().push_back({name, use, [answer](Words&) { return answer(); }});
}
ConsoleCommand::ConsoleCommand(const char* name, const char* use, std::string (*answer)(std::string_view words)) {
  OfTheGame().push_back({name, use, [answer](Words& words) { return answer(words.Rest()); }});
}

std::string Console::Run(std::string_view line) {
  TheLog();
  Words words(line);
  if (words.IsEmpty()) return "ok";
  const std::string_view name = words.Next("a command");
  const Command* command = FindCommand(name);
  if (!command) return "error: no command " + std::string(name) + "; see help";
  try {
    const std::string answer = command->run(words);
    return words.IsEmpty() ? answer + "ok" : "error: too much: " + std::string(words.Rest());
  } catch (const std::exception& e) {
    return std::string("error: ") + e.what();
  }
}
}  // namespace engine
