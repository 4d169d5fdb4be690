#pragma once
#include <string>

#include "engine/core/screen.h"

namespace engine {

// The window, which shows the picture as large as possible.
struct Window {
  // Returns false if there are no graphics. Everything except drawing works without them.
  static bool Open(const std::string& title, bool visible = true);
  static void SetIcon(const std::string& shapes);  // contents of an SVG file
  static void Close();
  static bool IsOpen();
  static bool IsVisible();  // false if it was only opened to draw screenshots

  static void Present();  // call once a frame, after drawing
  // For late frames. With software rendering, this thread doesn't have to wait for the pixels: the picture is shown
  // just before the next one is drawn.
  static void PresentLater();
  static void PresentWaiting();
  static void Fit();         // sets the size before the first picture, so that images can be prepared for it
  static void UpdateSize();  // call when the size may have changed, or after the window was hidden
  static bool HasPicture();  // the last one is still visible
  static bool IsHidden();    // by the player or the desktop
  static void ToggleFullScreen();
  static bool SavePicture(const std::string& file);  // the last frame, as .png or .jpg; call before Present
  static glm::ivec2 Size();
  static glm::ivec2 DisplaySize();                    // of a picture that fills the display when it is enlarged
  static glm::vec2 ToPicture(glm::vec2 windowPoint);  // both in pixels from the top left
};

}  // namespace engine
