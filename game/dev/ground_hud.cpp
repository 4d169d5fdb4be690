/*
 * Reads the fighter and view of the player above it and copies their state to the screen late in
 * the frame. Values shown last are remembered, so health, rounds and crosshair are written again
 * only when they change.
 */
#include "game/dev/ground_player.h"

COMPONENT(GroundHud, Component, health, rounds, weapon, frame, level, cross, crosshair, scope)

void GroundHud::LateFrame() {
  ShowFrameTime();
  if (!player) player = object().GetAbove<GroundPlayer>();
  const GroundFighter& self = *player->self;
  const GroundView& view = *player->view;
  // Rounded up, so .3 still reads 1 and 0 means there is no health left.
  if (const int now = int(std::ceil(std::max(self.health, 0.f))); std::exchange(shownHealth, now) != now) {
    health->SetText(std::to_string(now));
    level->SetFill(self.health / 100);
  }
  // Reload fills the magazine at once, so the dots stand in until it is done.
  if (const int now = self.IsReloading() ? -2 : self.gun->rounds; std::exchange(shownRounds, now) != now)
    rounds->SetText(now < 0 ? "..." : std::to_string(now));
  weapon->SetText(self.gun->title);

  const bool scoped = view.scope->object().IsActive();
  scope->SetActive(scoped);
  crosshair->SetActive(!scoped && !self.IsDown());
  const float speed = glm::length(self.velocity);
  // At rest with a spread of .8 the gap is 20, and 10 when fully aimed.
  const int gap = int((14 + self.gun->spread * 8 + speed * 4 + std::min(view.Kicked(), 6.f) * 6) * (1 - .5f * view.Aimed()));
  if (std::exchange(shownGap, gap) == gap) return;
  const glm::vec2 ways[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
  for (size_t i = 0; i < cross.size(); ++i) cross[i]->SetAnchoredPosition(ways[i] * float(gap));
}
void GroundHud::ShowFrameTime() {
  measured += Time::realFrame;
  if (++frames < 30) return;
  char text[16];
  // An average over 30 frames, as single ones would flicker unreadably.
  std::snprintf(text, sizeof text, "%.1f ms", measured * 1000 / frames);
  frame->SetText(text);
  measured = frames = 0;
}
