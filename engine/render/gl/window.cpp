#include "window.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>

#include <cstring>

#include "engine/core/log.h"
#include "graphics.h"

namespace engine {
namespace {
SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
bool visible = false, isOpen = false;

bool Fail(const char* what) {
  Log::Line("{}: {}", what, SDL_GetError());
  return false;
}

glm::ivec2 SizeNow() {
  glm::ivec2 size;
  SDL_GetWindowSize(window, &size.x, &size.y);
  return size;
}

// Made once and kept until the process ends: the driver would not take it apart cleanly.
bool MakeWindow(const std::string& title) {
  if (context) return true;
  if (!visible) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO)) return Fail("no video");
  if (visible && !std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen") && !SDL_getenv("SDL_VIDEODRIVER"))
    return false;  // nobody would see it
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  const glm::ivec2 size = Screen::Size();
  window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                            SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
  if (!window) return Fail("no window");
  context = SDL_GL_CreateContext(window);
  return context || Fail("no OpenGL ES 3");
}
}  // namespace

bool Window::Open(const std::string& title, bool show) {
  visible = show;
  if (!MakeWindow(title)) return false;
  SDL_GL_SetSwapInterval(1);
  Graphics::Use(MakeGlGraphics());
  if (visible) Graphics::Get().SetWindow(SizeNow());
  return isOpen = true;
}
void Window::Close() {
  Graphics::Use(nullptr);
  isOpen = false;
  if (window) SDL_HideWindow(window);
}
bool Window::IsOpen() { return isOpen; }

void Window::Present() {
  auto fit = [] {
    if (SizeNow() != Screen::Size()) SDL_SetWindowSize(window, Screen::Size().x, Screen::Size().y);
  };
  if (visible && SDL_GetWindowFlags(window) & SDL_WINDOW_HIDDEN) {  // only now: the start may have changed the size
    fit();
    SDL_SetWindowPosition(window, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
    SDL_ShowWindow(window);
    Graphics::Get().SetWindow(SizeNow());
  }
  Graphics::Get().Finish();
  if (!visible) return;
  SDL_GL_SwapWindow(window);
  fit();
  Graphics::Get().SetWindow(SizeNow());
}
glm::vec2 Window::ToPicture(glm::vec2 point) {
  return visible && window ? point * glm::vec2(Screen::Size()) / glm::vec2(SizeNow()) : point;
}

bool Window::SavePicture(const std::string& file) {
  const auto pixels = Graphics::Get().Read();
  const glm::ivec2 size = Screen::Size();
  if (pixels.size() != size_t(size.x) * size_t(size.y)) return false;
  std::vector<glm::u8vec3> opaque(pixels.begin(), pixels.end());
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(opaque.data(), size.x, size.y, 24, size.x * 3, SDL_PIXELFORMAT_RGB24);
  const bool saved = surface && !IMG_SavePNG(surface, file.c_str());
  if (!saved) Log::Line("{}: {}", file, SDL_GetError());
  SDL_FreeSurface(surface);
  return saved;
}
}  // namespace engine
