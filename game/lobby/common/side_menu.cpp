#include "game/lobby/common/side_menu.h"

COMPONENT(SideMenu, Component)

void SideMenu::Open(bool open) {
  isOpen = open;
  if (open) Show(this);
}
void SideMenu::Frame() {
  constexpr float gap = 64;
  const float width = object().Size().x, goal = isOpen ? 0 : width + gap, at = object().AnchoredPosition().x;
  if (at == goal) return Show(this, isOpen);
  const float step = width * 6 * float(Time::realFrame);
  object().SetAnchoredPosition({at + std::clamp(goal - at, -step, step), 0});
}
