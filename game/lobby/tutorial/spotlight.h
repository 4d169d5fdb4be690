#pragma once
#include "game/lobby/tutorial/tutorial_pictures.h"

// Points at a control: the first one in `on` that is shown. The panels in `dark` cover everything else and block its
// input. If no such control is shown, nothing is pointed at or covered.
struct Spotlight : Component {
  std::string on;                          // paths as in the console: "LobbyTopUI/shop; exitBtn"
  std::vector<OptionalRef<Object>> dark;   // panels above, below, left and right of the control, or empty
  Ref<Object> frame;                       // around the control
  Ref<Tuto_PointClick> pointer;            // arrows beside it
  Ref<Object> hint;                        // explains them
  void PointAt(const std::string& paths);  // replaces `on`
  Ref<Object> Control() const { return control; }
  void Enabled() override;
  void LateFrame() override;

 private:
  void Find();
  void Place(glm::vec2 low, glm::vec2 high);
  Ref<Object> control;
  double nextSearchAt = 0;
};
