#include "ui.h"

#include "image.h"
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
  const auto prepare = [&](Canvas* shows, Widget& w, bool onlyBegins) {
    steps.push_back([onlyBegins, canvas = Ref<Canvas>(shows), widget = Ref<Widget>(&w)] {
      Picture::onlyBegins = onlyBegins;
      if (canvas && widget) canvas->Prepare(*widget);
      Picture::onlyBegins = false;
    });
  };
  for (Canvas* canvas : Canvas::All()) canvas->object().Each<Image>([&](Image& i) { prepare(canvas, i, true); });
  for (Canvas* canvas : Canvas::All()) canvas->object().Each<Widget>([&](Widget& w) { prepare(canvas, w, false); });
  return steps;
}
void Ui::Draw() {
  WorldLabel::DrawAll();
  Canvas::DrawAll();
}
}  // namespace engine
