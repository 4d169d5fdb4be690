#include "app.h"

#include <fmt/format.h>

#include <fstream>
#include <iostream>
#include <iterator>
#include <stdexcept>

#include "browser.h"
#include "clock.h"
#include "console_input.h"
#include "data_folder.h"
#include "engine/assets/markup.h"
#include "engine/audio/audio.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/platform/platform.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/gl/window.h"
#include "engine/render/pictures/picture.h"
#include "engine/render/scene/drawing.h"
#include "engine/ui/ui.h"
#include "engine/web/web.h"
#include "frame_times.h"
#include "options.h"
#include "preferences.h"
#include "scenes.h"
#include "settings.h"
#include "showroom.h"
#include "system_events.h"

namespace engine {
namespace {
const Setting trusted{"trusted_certificate", "", "PEM file of an additional certificate authority for web requests"};

bool isShown = false;  // in a window; otherwise frames are only drawn for screenshots
bool isDrawn = false;  // in this frame
std::string screenshotFile;
bool isScreenshotSaved = false;

void TrustCertificate() {
  const std::string& file = trusted.Text();
  if (file.empty()) return;
  std::ifstream stream(file, std::ios::binary);
  if (!stream) return Log::Line("trusted_certificate={}: file not found", file);
  Web::Trust(std::string(std::istreambuf_iterator<char>(stream), {}));
}

void SetDevice(glm::ivec2 size) {
  Screen::SetSize(size);
  Screen::SetDevice(size);
}

void Draw() {
  const bool isScreenshot = !screenshotFile.empty();
  const bool isVisible = isShown && !Window::IsHidden() && World::Scene();  // nothing to draw before the first scene
  if (!isScreenshot && !isVisible) return;
  FrameTimes::BeginDrawing();
  Picture::isSynchronous = isScreenshot;
  Ui::Draw();
  isDrawn = Drawing::Frame({.scenes = isScreenshot || (Drawing::HasScenes() && Graphics::Get().WarmUp()),
                            .onlyIfChanged = !isScreenshot && Window::HasPicture()});
  if (isScreenshot) isScreenshotSaved = Window::SavePicture(std::exchange(screenshotFile, ""));
  FrameTimes::EndDrawing();
}
}  // namespace

void App::Begin(const Game& game, const Options& options) {
  DataFolder::Open(options.data.empty() ? Platform::DataFolder(LowerCase(game.name)) : options.data);
  Settings::ReadFile();
  for (const std::string& setting : options.set)
    if (!Settings::Set(setting)) throw std::invalid_argument("--set " + setting);
  TrustCertificate();
  if (!Content::Open(options.content)) throw std::runtime_error("no content found in " + options.content);
  if (!Markup::LoadTheme("theme")) throw std::runtime_error("the UI theme can't be loaded");
  Ui::Begin();
  Devices::SetKind(options.device);
  SetDevice(options.size.x ? options.size : glm::ivec2(1920, 1080));
  isShown = !options.headless;
  Browser::Allow(isShown);
  if (!isShown) Audio::Open(Audio::Clock::Silent);
  static bool isRegistered = false;  // by an earlier game in this process
  if (std::exchange(isRegistered, true)) return;
  World::OnPhase(Phase::Draw, Draw);
  Application::paused.Add(&World::Root(), [](bool on) {
    if (on) Preferences::Save();  // phones may end a hidden game without notice
  });
}
void App::Frame() {
  const double seconds = Clock::Next(!Window::IsHidden());
  SystemEvents::Process();
  if (Application::IsQuitting()) return;  // no frame after quitting: what it needs may be gone already
  FrameTimes::Begin();
  Devices::Frame();
  World::Frame(seconds);
  if (std::exchange(isDrawn, false) && isShown) {
    FrameTimes::BeginDrawing();
    Clock::IsLate() ? Window::PresentLater() : Window::Present();
    FrameTimes::EndDrawing();
  } else {
    Window::PresentWaiting();
  }
  FrameTimes::End();
}
bool App::SavePicture(const std::string& file) {
  if (!Window::IsOpen()) {
    if (!Window::Open("", false)) return false;  // graphics take 60 MB, so they are only started on demand
    Graphics::Get().isSoftwareRenderer = false;  // shows what phones draw, even if this computer has no GPU
  }
  screenshotFile = file;
  isScreenshotSaved = false;
  Frame();
  return isScreenshotSaved;
}
void App::End() {
  Devices::ReleaseAll();  // releases all keys, for the next game in this process
  Preferences::Close();
  DataFolder::Wait();
  World::Reset();
  Web::End();
  Window::Close();
  Clock::UseRealTime();  // tests of sockets in the same process rely on it
}

int App::Main(const Game& game, int argc, char** argv) {
  Platform::Prepare();
  try {
    const Options options = Options::Read(argc, argv);
    if (options.help) {
      std::cout << game.name << Options::usage;
      return 0;
    }
    Begin(game, options);
    if (options.settings) {
      std::cout << Settings::List();
      return 0;
    }
    if (!options.scene.empty() && !Showroom::Has(options.scene))
      throw std::runtime_error(fmt::format("no scene or template \"{}\" found", options.scene));
    if (isShown && !Window::Open(game.name))
      throw std::runtime_error("can't open a window; use --headless to run without one");
    if (isShown && !options.size.x) SetDevice(Window::DisplaySize());
    if (isShown) Audio::Open();
    if (const auto icon = Content::Read(game.icon, {".svg"}); icon && isShown) Window::SetIcon(icon->bytes);
    if (options.scene.empty()) Scenes::Show(game.scene);
    else Showroom::Open(options.scene);
    ConsoleInput console(options.console);
    while (!Application::IsQuitting())
      if (!console.RunLine()) Frame();
    End();
    return 0;
  } catch (const std::exception& e) {
    std::cerr << game.name << ": " << e.what() << "\n";
    return 2;
  }
}
}  // namespace engine
