#include "game/match/hud/goal_mark.h"

#include "engine/render/scene/camera.h"
#include "game/ground/scenes/util.h"
#include "game/match/hud/in_game_ui.h"

COMPONENT(GoalMark, Component, signs, metres, beyond)
COMPONENT(GoalMarks, Component, marks)

SeenPoint::SeenPoint(glm::vec3 point, glm::vec2 screen) {
  const Ref<Camera> eye = Camera::Main();
  const glm::vec4 seen = eye->Projection() * eye->View() * glm::vec4(point, 1);
  isBehind = seen.w <= 0;
  at = glm::vec2(seen) * screen / 2.f / std::max(std::abs(seen.w), .01f);
}

void GoalMark::LeadTo(Ref<Object> to, Sign sign) {
  goal = to;
  away = -1;
  for (size_t i = 0; i < signs.size(); ++i) Show(signs[i], i == sign);
  Show(this, bool(goal));
}

void GoalMark::Follow(Apart& others) {
  const int now = goal ? int(glm::distance(Camera::Main()->object().Position(), goal->Position())) : 0;
  constexpr int there = 3;
  Show(this, now >= there);
  if (now < there) return;
  constexpr glm::vec3 above{0, 3.4f, 0};             // keeps the crosshair free
  const float aside = Util::IsMobile() ? 480 : 860;  // leaves room for the thumbs
  constexpr float highest = 220;                     // messages are shown above
  constexpr glm::vec2 size{110, 96};
  SeenPoint seen(goal->Position() + above, object().Parent()->Size());
  constexpr glm::vec2 higher{0, 36};
  if (!seen.isBehind) seen.at = InGameUI::instance->scopes->Through(seen.at) + higher;
  const float out = std::max(std::abs(seen.at.x) / aside, std::abs(seen.at.y) / highest);
  const bool isAside = seen.isBehind || std::abs(seen.at.x) > aside;
  glm::vec2 at = seen.isBehind || out > 1 ? seen.at / std::max(out, .01f) : seen.at;
  at.y += others.Lift(at, size);
  object().SetAnchoredPosition(at);
  Show(beyond, isAside);
  beyond->SetLocalAngles({0, 0, seen.at.x > 0 ? -90 : 90});
  if (std::exchange(away, now) != now) metres->SetText(fmt::format("{} m", now));
}

void GoalMarks::LeadNowhere() {
  for (const Ref<GoalMark>& mark : marks) mark->LeadTo(nullptr, GoalMark::PlaceA);
}
// Keeps the marks off the panel of the watched player and the text of the interaction button.
void GoalMarks::LateFrame() {
  constexpr glm::vec2 words{300, 80}, aboveTheButton{0, 112};
  apart.Begin();
  const Object& use = *InGameUI::instance->SettingButtons[size_t(eGameButtonType::Interaction)];
  if (std::any_of(use.Children().begin(), use.Children().end(), [](Object* one) { return one->IsActive(); }))
    apart.Lift(use.AnchoredPosition() + aboveTheButton, words);
  const Object& watched = InGameUI::instance->watchedUI->object();
  if (watched.IsActive()) apart.Take(watched.AnchoredPosition(), watched.Size());
  for (const Ref<GoalMark>& mark : marks) mark->Follow(apart);
}
