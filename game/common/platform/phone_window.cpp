/*
 * Opens a dialog over the game, waits for its answer and closes it, keeping at most one open at a
 * time.
 */
#include "game/common/platform/phone_window.h"

#include "engine/input/keys.h"
#include "game/common/ui/ui_manager.h"

COMPONENT(PhoneWindow, UIBase, OnClick_Answer)

Ref<PhoneWindow> PhoneWindow::Make(const char* path) {
  // Whoever still waits for the replaced window finds its reference null and gets Cancel.
  if (open) World::Destroy(&open->object());
  open = Template::Load(path)->Make<PhoneWindow>(UIManager::instance->DynamicCanvas);
  open->SetSize();
  return open;
}
void PhoneWindow::Frame() {
  if (Keys::Pressed(Key::Back)) answer = Cancel;
}
RoutineOf<PhoneWindow::Answer> PhoneWindow::Answered(Ref<PhoneWindow> window) {
  // The destructor runs however the routine ends, so no window stays behind without anyone waiting
  // for it.
  struct Closing {  // also when the waiting routine is stopped
    Ref<PhoneWindow> window;
    ~Closing() {
      if (window) World::Destroy(&window->object());
    }
  } closing{window};
  co_await Until([&] { return !window || window->answer != None; });
  co_return window ? window->answer : Cancel;  // null if its scene has ended
}
