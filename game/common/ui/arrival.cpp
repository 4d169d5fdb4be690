#include "game/common/ui/arrival.h"

#include <algorithm>
#include <cmath>

COMPONENT(Arrival, Component, things, lights, rings, sparks, frames, words, from, strikes)

static void SetAlpha(Image& image, float alpha) {
  Colour colour = image.colour;
  colour.a = alpha;
  image.SetColour(colour);
}

void Arrival::Created() {
  for (auto& light : lights) alphas.push_back(light->colour.a);
}
void Arrival::Enabled() {
  time = 0;
  Update();
  Run(Play());
}
Routine Arrival::Play() {
  while (time < duration) {
    co_await NextFrame();
    time += float(Time::frame);
    Update();
  }
}
void Arrival::Update() {
  const float flight = std::min(time / strikes, 1.f),
              fade = std::clamp((time - strikes) / (duration - strikes), 0.f, 1.f);
  const float swing = std::exp(-fade * 8) * std::sin(fade * 25);
  for (auto& thing : things) {
    thing->object().SetLocalScale(glm::vec3(flight < 1 ? from + (1 - from) * flight * flight : 1 + .12f * swing));
    SetAlpha(*thing, flight);
  }
  for (auto& frame : frames) frame->SetLocalScale(glm::vec3(.8f + .2f * std::min(1.f, time / .2f) + .03f * swing));
  for (size_t i = 0; i < lights.size(); ++i) {
    const float flare = flight < 1 ? .25f * flight : 1 + 1.4f * (1 - fade) * (1 - fade);
    SetAlpha(*lights[i], std::min(1.f, alphas[i] * flare));
    lights[i]->object().SetLocalScale(glm::vec3(.6f + .4f * std::sqrt(fade)));
    lights[i]->object().SetLocalAngles({0, 0, -12 * fade});
  }
  for (auto& ring : rings) {
    ring->object().SetLocalScale(glm::vec3(.4f + 2.6f * std::sqrt(fade)));
    SetAlpha(*ring, flight < 1 ? 0 : 1 - fade);
  }
  for (auto& word : words) {
    const float appear = std::clamp((time - strikes - .1f) / .14f, 0.f, 1.f);
    word->SetLocalScale(glm::vec3(appear ? .7f + .3f * appear + .1f * std::sin(appear * 3.14f) : .001f));
  }
  for (size_t i = 0; i < sparks.size(); ++i) {  // each in a fixed direction of its own
    const float direction = float(i) * 2.4f, speed = .45f + .55f * std::fmod(float(i) * .7549f, 1.f);
    const float distance = 900 * speed * (1 - std::exp(-fade * 4)), fall = 420 * fade * fade;
    sparks[i]->object().SetLocalPosition(
        {std::cos(direction) * distance, std::sin(direction) * distance * .7f - fall + 48, 0});
    sparks[i]->object().SetLocalAngles({0, 0, 300 * fade * (i % 2 ? 1 : -1)});
    SetAlpha(*sparks[i], flight < 1 ? 0 : std::min(1.f, 2 - 2 * fade));
  }
}
