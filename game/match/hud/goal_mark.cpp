/*
 * Shows marks on the screen for goals in the scene. LeadTo sets the goal of a mark, and GoalMarks
 * places all of them late in each frame. It first enters the areas of the button text and the
 * watched player's panel in a shared LabelPlacer, then lets the marks follow in turn, so that they
 * can be moved clear of what was placed before them.
 */
#include "game/match/hud/goal_mark.h"

#include "engine/render/scene/camera.h"
#include "game/common/scenes/util.h"
#include "game/match/camera/observer_move.h"
#include "game/match/hud/in_game_ui.h"

COMPONENT(GoalMark, Component, signs, metres, beyond)
COMPONENT(GoalMarks, Component, marks)

ScreenPoint::ScreenPoint(glm::vec3 point, glm::vec2 screen) {
  const Ref<Camera> eye = Camera::Main();
  const glm::vec4 seen = eye->Projection() * eye->View() * glm::vec4(point, 1);
  isBehind = seen.w <= 0;
  // Dividing by the absolute value keeps left and right for a point behind the camera, where w is
  // negative. The lower limit avoids a division by zero in the plane of the camera.
  at = glm::vec2(seen) * screen / 2.f / std::max(std::abs(seen.w), .01f);
}

void GoalMark::LeadTo(Ref<Object> to, Sign sign) {
  goal = to;
  // No distance is negative, so the next Follow has to write the text.
  shownMetres = -1;
  for (size_t i = 0; i < signs.size(); ++i) Show(signs[i], i == sign);
  Show(this, bool(goal));
}

void GoalMark::Follow(LabelPlacer& others) {
  // The distance is cut to whole metres, so at 2.9 m the mark is hidden and at 3 m it is shown. A
  // missing goal counts as 0 and is hidden the same way.
  const int metresAway = goal ? int(glm::distance(Camera::Main()->object().Position(), goal->Position())) : 0;
  constexpr int hiddenWithin = 3;
  Show(this, metresAway >= hiddenWithin);
  if (metresAway < hiddenWithin) return;
  if (std::exchange(shownMetres, metresAway) != metresAway) metres->SetText(fmt::format("{} m", metresAway));
  const glm::vec2 screen = object().Parent()->Size();
  constexpr glm::vec2 size{110, 96};
  if (ObserverMove::IsFromAbove()) {  // the mark is exactly on its goal
    const glm::vec2 at = ScreenPoint(goal->Position(), screen).at;
    others.Take(at, size);
    Hide(beyond);
    return object().SetAnchoredPosition(at);
  }
  constexpr glm::vec3 height{0, 3.4f, 0};           // keeps the crosshair free
  const float maxX = Util::IsMobile() ? 480 : 860;  // leaves room for the thumbs
  constexpr float maxY = 155;                       // messages and the kill feed are shown above
  ScreenPoint seen(goal->Position() + height, screen);
  constexpr glm::vec2 lift{0, 76};  // above the names of most players
  if (!seen.isBehind) seen.at = InGameUI::instance->scopes->Through(seen.at) + lift;
  // How far the point is beyond the allowed area, by the worse of the two axes. With a maxX of
  // 480, a point at (960, 100) gives 2 and is drawn at (480, 50), in the same direction from the
  // centre.
  const float excess = std::max(std::abs(seen.at.x) / maxX, std::abs(seen.at.y) / maxY);
  const bool isOffScreen = seen.isBehind || std::abs(seen.at.x) > maxX;
  // A point behind the camera is always divided, even if it is near the centre, which pushes it
  // out to the edge: (48, 0) becomes (480, 0).
  glm::vec2 at = seen.isBehind || excess > 1 ? seen.at / std::max(excess, .01f) : seen.at;
  at.y += others.Lift(at, size);
  object().SetAnchoredPosition(at);
  Show(beyond, isOffScreen);
  beyond->SetLocalAngles({0, 0, seen.at.x > 0 ? -90 : 90});
}

void GoalMarks::HideMarks() {
  for (const Ref<GoalMark>& mark : marks) mark->LeadTo(nullptr, GoalMark::PlaceA);
}
// Keeps the marks off the panel of the watched player and the text of the interaction button.
void GoalMarks::LateFrame() {
  constexpr glm::vec2 textSize{300, 80}, textOffset{0, 112};
  apart.Begin();
  const Object& button = *InGameUI::instance->SettingButtons[size_t(eGameButtonType::Interaction)];
  if (std::any_of(button.Children().begin(), button.Children().end(), [](Object* one) { return one->IsActive(); }))
    apart.Lift(button.AnchoredPosition() + textOffset, textSize);
  const Object& watched = InGameUI::instance->watchedUI->object();
  if (watched.IsActive()) apart.Take(watched.AnchoredPosition(), watched.Size());
  for (const Ref<GoalMark>& mark : marks) mark->Follow(apart);
}
