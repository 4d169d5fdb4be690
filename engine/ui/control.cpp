/*
 * Turns pointer events into the actions of buttons and other touchable elements. A control counts
 * the pointers on it, and its tint follows from the counts. Button adds actions of its own on top
 * of that, while Touchable keeps no state and hands each event to the matching action.
 */
#include "control.h"

namespace engine {
COMPONENT(Control, Widget, interactable)
COMPONENT(Button, Control)
COMPONENT(Touchable, Widget)

void Control::SetInteractable(bool on) {
  if (interactable == on) return;
  interactable = on;
  object().Changed();
}
glm::vec4 Control::Tint() const {
  if (!interactable) return {.62f, .64f, .68f, .55f};
  return down ? glm::vec4(.72f, .72f, .72f, 1) : over ? glm::vec4(1.12f, 1.12f, 1.12f, 1) : glm::vec4(1);
}
void Control::Pointer(Act act, const EventArguments& touched) {
  int& count = act == Act::Down || act == Act::Up ? down : over;
  if (act == Act::Down || act == Act::Enter) {
    ++count;
    object().Changed();
  }
  if (act == Act::Up || act == Act::Exit) {
    // Stays at 0 or above, because Disabled clears the counts and the Up of an earlier press may
    // still follow.
    count = std::max(0, count - 1);
    object().Changed();
  }
  if (act == Act::Click && interactable) Clicked(touched);
}

Action* Button::EventNamed(std::string_view name) {
  return name == "click" ? &click : name == "down" ? &down : name == "up" ? &up : name == "hold" ? &hold : nullptr;
}
void Button::Pointer(Act act, const EventArguments& touched) {
  Control::Pointer(act, touched);
  // The counts are kept even while it isn't interactable; just the actions are held back.
  if (!interactable) return;
  if (act == Act::Down) Invoke(down, touched);
  if (act == Act::Up) Invoke(up, touched);
  if (act == Act::Hold) Invoke(hold, touched);
}

const Action* Touchable::For(Act act) const {
  switch (act) {
    case Act::Down:
      return &down;
    case Act::Up:
      return &up;
    case Act::Click:
      return &click;
    case Act::Enter:
      return &enter;
    case Act::Exit:
      return &exit;
    case Act::DragBegin:
      return &dragBegin;
    case Act::Drag:
      return &drag;
    case Act::DragEnd:
      return &dragEnd;
    default:
      return nullptr;
  }
}
Action* Touchable::EventNamed(std::string_view name) {
  static constexpr std::pair<std::string_view, Act> names[] = {
      {"down", Act::Down}, {"up", Act::Up},     {"click", Act::Click},         {"enter", Act::Enter},
      {"exit", Act::Exit}, {"drag", Act::Drag}, {"dragBegin", Act::DragBegin}, {"dragEnd", Act::DragEnd}};
  for (auto& [known, act] : names)
    if (known == name) return const_cast<Action*>(For(act));
  return nullptr;
}
// One action is enough to answer its whole group: with only the click set, Down and Up are
// answered, too. Hold and Wheel have no action here and are refused.
bool Touchable::Answers(Act act) const {
  if (act == Act::Down || act == Act::Up || act == Act::Click) return down || up || click;
  if (act == Act::Enter || act == Act::Exit) return enter || exit;
  return For(act) && (dragBegin || drag || dragEnd);
}
void Touchable::Pointer(Act act, const EventArguments& touched) {
  if (const Action* action = For(act)) Invoke(*action, touched);
}
}  // namespace engine
