#include "window.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

#include "engine/core/log.h"
#include "graphics.h"

namespace engine {
namespace {
SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
bool visible = false, isOpen = false, hasAppeared = false, hasPicture = false;
bool isWaiting = false;   // a finished picture hasn't been shown yet
glm::ivec2 knownSize{0};  // size that the rest of the game knows

bool Fail(const char* what) {
  Log::Line("{}: {}", what, SDL_GetError());
  return false;
}

// As large as the simulated device, or as the display allows. With software rendering, where each pixel costs processor
// time, the window starts with the size of the picture, and the player can enlarge it.
void SetInitialSize() {
  SDL_Rect room{0, 0, 1 << 16, 1 << 16};
  SDL_GetDisplayUsableBounds(0, &room);
  const glm::vec2 picture(Screen::Size()), max = glm::vec2(room.w, room.h) * .92f / picture;
  const float scale =
      Graphics::Get().isSoftwareRenderer ? 1 : std::max(1.f, std::min({Screen::Density(), max.x, max.y}));
  const glm::ivec2 size(picture * scale);
  SDL_SetWindowSize(window, size.x, size.y);
}
void Appear() {
  SetInitialSize();
  SDL_SetWindowPosition(window, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
  SDL_ShowWindow(window);
}

// Created once and kept until the process ends, because the driver doesn't destroy it cleanly.
bool MakeWindow(const std::string& title) {
  if (context) return true;
  if (!visible) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");  // of phones
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // otherwise each tap would also be a click, and vice versa
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");  // input methods show unfinished text themselves
  if (SDL_InitSubSystem(SDL_INIT_VIDEO)) return Fail("can't start video");
  SDL_StopTextInput();  // otherwise input methods would get the keys of a match
  if (visible && !std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen") && !SDL_getenv("SDL_VIDEODRIVER")) {
    Log::Line("There is no display.");
    return false;
  }
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  // Starts small, because the driver fills the window immediately, which would take a good part of the startup time for
  // a large one.
  const glm::ivec2 size = visible ? glm::ivec2(64) : Screen::Pixels();
  window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                            SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE);
  if (window) context = SDL_GL_CreateContext(window);
  // Old GPUs lack OpenGL ES 3, and so do those of some virtual machines. Mesa's software renderer has it.
  if (!context)
    Log::Line(
        "The graphics driver has no OpenGL ES 3 ({}). To play without it, put LIBGL_ALWAYS_SOFTWARE=1 in front of the "
        "command.",
        SDL_GetError());
  return context;
}
}  // namespace

bool Window::Open(const std::string& title, bool show) {
  visible = show;
  if (!MakeWindow(title)) return false;
  SDL_GL_SetSwapInterval(1);
  Graphics::Use(MakeGlGraphics());
  isOpen = true;
  if (visible) Graphics::Get().SetWindow(Size());
  return true;
}
void Window::SetIcon(const std::string& shapes) {
  constexpr int side = 128;
  SDL_Surface* icon = IMG_LoadSizedSVG_RW(SDL_RWFromConstMem(shapes.data(), int(shapes.size())), side, side);
  if (icon) SDL_SetWindowIcon(window, icon);
  SDL_FreeSurface(icon);
}
void Window::Close() {
  Graphics::Use(nullptr);
  isOpen = hasAppeared = isWaiting = false;
  knownSize = {};
  if (window) SDL_HideWindow(window);
}
bool Window::IsOpen() { return isOpen; }
bool Window::IsVisible() { return isOpen && visible; }
glm::ivec2 Window::DisplaySize() {
  SDL_DisplayMode display;
  if (SDL_GetDesktopDisplayMode(0, &display)) return Screen::Size();
  const float shape = std::clamp(float(display.w) / float(display.h), 4 / 3.f, 2.4f);  // what the UI is made for
  // Scenes for a 4K display would be too much for integrated GPUs.
  const int height = Graphics::Get().isSoftwareRenderer ? 1080 : std::clamp(display.h, 1080, 1440);
  return {std::lround(float(height) * shape), height};
}
glm::ivec2 Window::Size() {
  glm::ivec2 size;
  SDL_GetWindowSize(window, &size.x, &size.y);
  return size;
}
void Window::Fit() {
  if (!isOpen || !visible || hasAppeared) return;
  SetInitialSize();
  UpdateSize();
}
void Window::UpdateSize() {
  if (!isOpen || !visible) return;
  knownSize = Size();
  hasPicture = false;
  Screen::SetDevice(knownSize);
  Graphics::Get().SetWindow(knownSize);
}

void Window::PresentLater() {
  const bool appears = visible && !hasAppeared;  // the next picture needs the window's final size
  if (!Graphics::Get().isSoftwareRenderer || appears) return Present();
  Graphics::Get().Flush();
  isWaiting = true;
}
void Window::PresentWaiting() {
  if (isWaiting) Present();
}
void Window::Present() {
  isWaiting = false;
  Graphics::Get().Finish();
  if (!visible) return;
  if (!std::exchange(hasAppeared, true)) Appear();
  SDL_GL_SwapWindow(window);
  hasPicture = true;
  if (Size() != knownSize) UpdateSize();
}
bool Window::HasPicture() { return hasPicture; }
bool Window::IsHidden() {
  return hasAppeared && SDL_GetWindowFlags(window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED);
}
void Window::ToggleFullScreen() {
  const bool isFullScreen = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN_DESKTOP;
  SDL_SetWindowFullscreen(window, isFullScreen ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}
glm::vec2 Window::ToPicture(glm::vec2 point) {
  if (!visible || !window) return point;
  return (point - glm::vec2(Window::Size() - Screen::Pixels()) / 2.f) / Screen::Density();
}

bool Window::SavePicture(const std::string& file) {
  const auto pixels = Graphics::Get().Read();
  const glm::ivec2 size = Screen::Pixels();
  if (pixels.size() != size_t(size.x) * size_t(size.y)) return false;
  std::vector<glm::u8vec3> opaque(pixels.begin(), pixels.end());
  SDL_Surface* surface =
      SDL_CreateRGBSurfaceWithFormatFrom(opaque.data(), size.x, size.y, 24, size.x * 3, SDL_PIXELFORMAT_RGB24);
  SDL_RWops* out = SDL_RWFromFile(file.c_str(), "wb");
  constexpr int quality = 90;  // half as large as a PNG or less, without visible differences
  const bool isJpeg = file.ends_with(".jpg");
  bool saved =
      surface && out && !(isJpeg ? IMG_SaveJPG_RW(surface, out, false, quality) : IMG_SavePNG_RW(surface, out, false));
  if (out) saved &= !SDL_RWclose(out);  // fails if the disk is full, unlike IMG_SavePNG
  if (!saved) Log::Line("{}: {}", file, SDL_GetError());
  SDL_FreeSurface(surface);
  return saved;
}
}  // namespace engine
