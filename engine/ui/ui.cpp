#include "ui.h"

#include "pointers.h"
#include "world_label.h"

namespace engine {

void Ui::Begin() {
  for (const char* control : {"Button", "Toggle", "InputField", "DropDown", "DropDownRow"})
    Template::Together(control, "Image");
  World::OnPhase(Phase::Events, Pointers::Frame);
  World::OnPhase(Phase::Draw, Canvas::ArrangeAll);
}
void Ui::Draw() {
  WorldLabel::DrawAll();
  Canvas::DrawAll();
}
}  // namespace engine
