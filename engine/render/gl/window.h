#pragma once
#include <string>

#include "engine/core/screen.h"

namespace engine {

// Where the picture is shown, as large as it fits in.
struct Window {
  // False when there are no graphics here: everything but the drawing works all the same.
  static bool Open(const std::string& title, bool visible = true);
  static void SetIcon(const std::string& shapes);  // an SVG's bytes
  static void Close();
  static bool IsOpen();

  static void Present();  // once a frame, after the drawing
  // For frames that come late. Where the processor fills the pixels, this thread needn't wait for them: the picture is
  // shown when the next one is about to be drawn.
  static void PresentLater();
  static void PresentWaiting();
  static void Fit();         // takes its size before the first picture, for whoever makes much in that size beforehand
  static void Follow();      // its size may have changed, or it was hidden
  static bool HasPicture();  // the last one is still seen
  static bool IsHidden();    // by the player or his display
  static void ToggleFullScreen();
  static bool SavePicture(const std::string& file);  // what was drawn in this frame, as PNG; call it before Present
  static glm::ivec2 Size();
  static glm::vec2 ToPicture(glm::vec2 windowPoint);  // pixels from the top left, of both
};

}  // namespace engine
