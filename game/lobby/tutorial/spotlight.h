#pragma once
#include "game/lobby/tutorial/tutorial_pictures.h"

// Points at one control, wherever that is: the first of `on` that is shown. With `dark` around it nothing else can be
// pressed. Where there is no such control nothing is pointed at, and nothing is dark.
struct Spotlight : Component {
  std::string on;                   // names as the console knows them: "LobbyTopUI/shop; exitBtn"
  std::vector<Maybe<Object>> dark;  // above, below, left and right of it; or none
  Ref<Tuto_PointClick> pointer;
  Ref<Object> hint;                        // what the pointer means
  void PointAt(const std::string& paths);  // instead
  Ref<Object> Control() const { return control; }
  void Enabled() override;
  void LateFrame() override;

 private:
  void Find();
  void Place(glm::vec2 low, glm::vec2 high);
  Ref<Object> control;
  double lookAgainAt = 0;
};
