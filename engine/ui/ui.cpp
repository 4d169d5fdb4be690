/*
 * Hooks the UI into the frame phases, draws it, and builds the steps that create pictures ahead of
 * their use. Each step prepares one widget, so that the caller can spread the work.
 */
#include "ui.h"

#include "image.h"
#include "pointers.h"
#include "world_label.h"

namespace engine {
COMPONENT(LazyPictures, Component)

void Ui::Begin() {
  static bool hasBegun = false;
  if (std::exchange(hasBegun, true)) return;  // for an earlier game in this process
  for (const char* control : {"Button", "Toggle", "InputField", "DropDown", "DropDownRow"})
    Template::AddCompanion(control, "Image");
  World::OnPhase(Phase::Events, Pointers::Frame);
  World::OnPhase(Phase::Draw, Canvas::ArrangeAll);
}

template <class T>
static void AddUses(Steps& steps, const Object& part, bool onlyStartsDecoding) {
  const Ref<Canvas> canvas = part.GetInAncestors<Canvas>();
  const Ref<LazyPictures> wanted = part.GetInAncestors<LazyPictures>();
  part.Each<T>([&](T& w) {
    // Compares with the marker found for `part`: a lazy area is skipped when a whole canvas is
    // warmed up, but included when `part` itself lies inside it.
    if (w.object().template GetInAncestors<LazyPictures>().get() != wanted.get()) return;
    steps.push_back([onlyStartsDecoding, canvas, widget = Ref<Widget>(&w)] {
      Picture::onlyStartsDecoding = onlyStartsDecoding;
      // The step may run much later, so both references are tested then.
      if (canvas && widget) canvas->Prepare(*widget);
      Picture::onlyStartsDecoding = false;
    });
  });
}
Steps Ui::WarmUpSteps() {
  Steps steps;
  // Images come first, so that run in order, the steps start all decoding before any widget is
  // prepared in full.
  for (const Canvas* canvas : Canvas::All()) AddUses<Image>(steps, canvas->object(), true);
  for (const Canvas* canvas : Canvas::All()) AddUses<Widget>(steps, canvas->object(), false);
  return steps;
}
Steps Ui::WarmUpSteps(const Object& part) {
  Steps steps;
  AddUses<Image>(steps, part, true);
  AddUses<Widget>(steps, part, false);
  return steps;
}
void Ui::Draw() {
  WorldLabel::DrawAll();
  Canvas::DrawAll();
}
}  // namespace engine
