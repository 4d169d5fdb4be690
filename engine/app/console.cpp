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
#include "engine/ui/fade_in.h"
#include "engine/ui/find.h"

namespace engine {
namespace {

constexpr int pressingFinger = -2;  // not used by `touch`

struct CommandError : std::runtime_error {
  using runtime_error::runtime_error;
};

// The arguments of a command.
class Arguments {
 public:
  explicit Arguments(std::string_view line) : rest(line) { SkipSpaces(); }
  bool IsEmpty() const { return rest.empty(); }
  std::string_view Rest() { return std::exchange(rest, {}); }
  std::string_view Next(const char* expected) {
    if (rest.empty()) throw CommandError(std::string("say ") + expected);
    const std::string_view word = rest.substr(0, rest.find(' '));
    rest.remove_prefix(word.size());
    SkipSpaces();
    return word;
  }
  std::string_view Path() {  // quoted text may contain spaces: row["two words"]/join
    const size_t quote = rest.find("[\""), space = rest.find(' ');
    if (quote > space || quote == rest.npos) return Next("which control");
    const size_t from = std::min(rest.find("\"]", quote), rest.size());
    const std::string_view path = rest.substr(0, rest.find(' ', from));
    rest.remove_prefix(path.size());
    SkipSpaces();
    return path;
  }
  float Number(const char* expected) {
    const std::string_view word = Next(expected);
    float number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    // Also rejects NaN.
    const bool isNumber = error == std::errc() && end == word.data() + word.size() && std::abs(number) < 1e6f;
    if (!isNumber) throw CommandError(std::string(word) + " isn't a valid number");
    return number;
  }
  glm::vec2 Pair(const char* expected) {
    const float x = Number(expected);
    return {x, Number(expected)};
  }

 private:
  void SkipSpaces() { rest.remove_prefix(std::min(rest.find_first_not_of(' '), rest.size())); }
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

// Presses the centre of an element, as the player's finger or mouse would. If something covers it, that gets the press.
void PressAt(const Ref<Object>& element) {
  const auto isShown = [&] { return element && element->IsShown(); };
  while (isShown() && FadeIn::IsAppearing(*element) && !Application::IsQuitting()) Frames(1);
  if (!isShown()) throw CommandError("it has disappeared");
  const glm::vec2 at = PressPoint(*element);
  const std::string problem = WhyNotPressed(*element);
  for (bool down : {true, false}) {
    if (Devices::Kind() == DeviceKind::Phone) {
      Devices::Finger(pressingFinger, down ? PointerEvent::Phase::Down : PointerEvent::Phase::Up, at);
    } else {
      Devices::MouseTo(at);
      Devices::Press(Key::MouseLeft, down);
    }
  }
  PassInput();
  if (!problem.empty()) throw CommandError("it " + problem);
}
Object& Shown(std::string_view path) {
  const Found found = FindShown(path);
  if (!found.problem.empty()) throw CommandError(found.problem);
  return *found.element;
}

std::string Expect(Arguments& arguments) {
  const std::string_view path = arguments.Path();
  const double until = Time::realNow + (arguments.IsEmpty() ? 10 : arguments.Number("how many seconds"));
  for (;;) {
    const Found found = FindShown(path);
    const std::string problem = found.element ? WhyNotPressed(*found.element) : found.problem;
    if (problem.empty()) return "";
    if (Time::realNow >= until || Application::IsQuitting())
      throw CommandError(found.element ? std::string(path) + " " + problem : problem);
    Frames(1);
  }
}
std::string Press(Arguments& arguments) {
  PressAt(&Shown(arguments.Path()));
  return "";
}
std::string Type(Arguments& arguments) {  // replaces the current text
  PressAt(&Shown(arguments.Path()));
  for (Key key : {Key::Control, Key::A}) Devices::Press(key, true);
  for (Key key : {Key::A, Key::Control}) Devices::Press(key, false);
  if (arguments.IsEmpty()) {
    Devices::Press(Key::Delete, true);
    Devices::Press(Key::Delete, false);
  }
  Devices::Type(std::string(arguments.Rest()));
  PassInput();
  return "";
}
std::string Tree(Arguments& arguments) {
  std::string output;
  for (const ShownElement& e : ListShown(arguments.IsEmpty() ? nullptr : &Shown(arguments.Path()))) {
    const glm::ivec2 size = e.pixels.to - e.pixels.from;
    output += fmt::format("{} {} {},{} {}x{} \"{}\"\n", e.path, e.type, e.pixels.from.x, e.pixels.from.y, size.x,
                          size.y, e.text);
  }
  return output;
}

// ---- everything else

std::string Wait(Arguments& arguments) {
  Frames(int(arguments.Number("how many frames")));
  return "";
}

std::string Touch(Arguments& arguments) {
  using PointerPhase = PointerEvent::Phase;
  const int finger = int(arguments.Number("which finger"));
  const std::string_view what = arguments.Next("down, move, up or cancel");
  const PointerPhase phase = what == "down"     ? PointerPhase::Down
                             : what == "move"   ? PointerPhase::Move
                             : what == "up"     ? PointerPhase::Up
                             : what == "cancel" ? PointerPhase::Cancel
                                                : throw CommandError("expected down, move, up or cancel");
  static std::map<int, glm::vec2> last;  // position of each finger, for `up` without one
  if (!arguments.IsEmpty() || phase < PointerPhase::Up) last[finger] = arguments.Pair("where: x y");
  Devices::Finger(finger, phase, last[finger]);
  PassInput();
  return "";
}
std::string PressKey(Arguments& arguments) {
  const std::string_view name = arguments.Next("which key");
  long key = 0;
  if (!TableOf(Key{}).Find(name, key)) throw CommandError("no key " + std::string(name));
  const std::string_view direction = arguments.IsEmpty() ? "" : arguments.Next("");
  if (direction != "up") Devices::Press(Key(key), true);
  if (direction != "down") Devices::Press(Key(key), false);
  PassInput();
  return "";
}
std::string MoveMouse(Arguments& arguments) {
  Devices::MouseBy(arguments.Pair("how far: right down"));
  PassInput();
  return "";
}
std::string Turn(Arguments& arguments) {
  const glm::vec2 xy = arguments.Pair("radians per second about x, y and z");
  Devices::Turn({xy, arguments.Number("radians per second about x, y and z")});
  PassInput();
  return "";
}
std::string Shot(Arguments& arguments) {
  if (!App::SavePicture(std::string(arguments.Next("which file"))))
    throw CommandError("can't save the picture: no graphics, or the file can't be written");
  return "";
}

// Collects the log's lines since the last `log` command.
class LogLines {
 public:
  LogLines() {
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
LogLines& RecentLog() {
  static LogLines* logLines = new LogLines;  // never destroyed: other threads may log until the very end
  return *logLines;
}

std::string Help(Arguments&);
struct Command {
  const char *name, *usage;
  std::function<std::string(Arguments&)> run;
};
std::vector<Command>& GameCommands() {
  static std::vector<Command> all;
  return all;
}
const Command commands[] = {
    {"expect", "LoginUI/varnID_Login_button [10]: waits until it can be pressed, at most 10 seconds", Expect},
    {"press", "LoginUI/varnID_Login_button: presses it", Press},
    {"type", "LoginUI/VNH_ID veteran: replaces its text", Type},
    {"tree", "[LoginUI]: lists what is shown: path, class, position and size in pixels, text", Tree},
    {"wait", "30: runs 30 frames", Wait},
    {"touch", "1 down 200 400: puts finger 1 on the screen; also move, up, cancel", Touch},
    {"key", "w [down or up]: presses and releases a key, or only one of the two; back is Escape", PressKey},
    {"mouse", "12 4: moves the mouse 12 pixels right and 4 down", MoveMouse},
    {"turn", "0 0.5 0: rotates the device, in radians per second about x, y and z", Turn},
    {"leave", "switches to another program",
     [](Arguments&) {
       Devices::ReleaseAll();
       Application::focused(false);
       Application::paused(true);
       return std::string();
     }},
    {"return", "switches back to the game",
     [](Arguments&) {
       Application::paused(false);
       Application::focused(true);
       return std::string();
     }},
    {"shot",
     "FILE.png: saves a screenshot in the device's resolution; its coordinates are twice those of touch and tree",
     Shot},
    {"log", "prints the log since the last use of this command", [](Arguments&) { return RecentLog().Take(); }},
    {"quit", "ends the game",
     [](Arguments&) {
       Application::Quit();
       return std::string();
     }},
    {"help", "prints this list", Help},
};
std::string Help(Arguments&) {
  std::string all;
  for (const Command& c : commands) all += std::string(c.name) + " " + c.usage + "\n";
  for (const Command& c : GameCommands()) all += std::string(c.name) + " " + c.usage + "\n";
  return all;
}
const Command* FindCommand(std::string_view name) {
  const auto hasName = [&](const Command& c) { return c.name == name; };
  const auto own = std::find_if(std::begin(commands), std::end(commands), hasName);
  if (own != std::end(commands)) return own;
  const auto other = std::find_if(GameCommands().begin(), GameCommands().end(), hasName);
  return other == GameCommands().end() ? nullptr : &*other;
}
}  // namespace

ConsoleCommand::ConsoleCommand(const char* name, const char* usage, std::string (*answer)()) {
  GameCommands().push_back({name, usage, [answer](Arguments&) { return answer(); }});
}
ConsoleCommand::ConsoleCommand(const char* name, const char* usage, std::string (*answer)(std::string_view arguments)) {
  GameCommands().push_back({name, usage, [answer](Arguments& arguments) { return answer(arguments.Rest()); }});
}

std::string Console::Run(std::string_view line) {
  RecentLog();
  Arguments arguments(line);
  if (arguments.IsEmpty()) return "ok";
  const std::string_view name = arguments.Next("a command");
  const Command* command = FindCommand(name);
  if (!command) return "error: no command " + std::string(name) + "; see help";
  try {
    const std::string answer = command->run(arguments);
    return arguments.IsEmpty() ? answer + "ok" : "error: unexpected argument: " + std::string(arguments.Rest());
  } catch (const std::exception& e) {
    return std::string("error: ") + e.what();
  }
}
}  // namespace engine
