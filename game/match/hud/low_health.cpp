/*
 * Shows the edges while health is between 1 and 29 and lets their opacity swing between .35 and .6
 * once per second; without a player, or at zero health, they stay hidden.
 */
#include "game/match/hud/low_health.h"

#include "game/match/characters/character.h"

COMPONENT(LowHealth, Component, edges)

void LowHealth::Frame() {
  constexpr int threshold = 30;
  const Ref<Character>& me = Character::MyPlayer;
  const int health = me ? me->Status.Current.HP : 0;
  const bool isLow = health > 0 && health < threshold;
  Show(edges, isLow);
  if (!isLow) return;
  beat = std::fmod(beat + float(Time::frame), 1.f);
  edges->SetColour({1, 1, 1, .475f + .125f * std::cos(beat * glm::two_pi<float>())});
}
