#include "ui.h"

#include "pointers.h"

namespace engine {

void Ui::Begin() {
  Template::Together("Button", "Image");
  World::OnPhase(Phase::Events, Pointers::Frame);
  World::OnPhase(Phase::Draw, Canvas::ArrangeAll);
}
void Ui::Draw() { Canvas::DrawAll(); }
}  // namespace engine
