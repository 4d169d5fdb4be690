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
Steps Ui::FirstUses() {
  Steps steps;
  for (const bool begins : {true, false})
    for (Canvas* canvas : Canvas::All())
      canvas->object().Each<Widget>([&](Widget& w) {
        steps.push_back([begins, canvas = Ref<Canvas>(canvas), widget = Ref<Widget>(&w)] {
          Picture::onlyBegins = begins;
          if (canvas && widget) canvas->Prepare(*widget);
          Picture::onlyBegins = false;
        });
      });
  return steps;
}
void Ui::Draw() {
  WorldLabel::DrawAll();
  Canvas::DrawAll();
}
}  // namespace engine
