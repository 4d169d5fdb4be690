#include "game/ground/ui/arrival.h"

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
  Show();
  Run(Fly());
}
Routine Arrival::Fly() {
  while (time < ends) {
    co_await NextFrame();
    time += float(Time::frame);
    Show();
  }
}
void Arrival::Show() {
  const float way = std::min(time / strikes, 1.f), after = std::clamp((time - strikes) / (ends - strikes), 0.f, 1.f);
  const float swing = std::exp(-after * 8) * std::sin(after * 25);
  for (auto& thing : things) {
    thing->object().SetLocalScale(glm::vec3(way < 1 ? from + (1 - from) * way * way : 1 + .12f * swing));
    SetAlpha(*thing, way);
  }
  for (auto& frame : frames) frame->SetLocalScale(glm::vec3(.8f + .2f * std::min(1.f, time / .2f) + .03f * swing));
  for (size_t i = 0; i < lights.size(); ++i) {
    const float flare = way < 1 ? .25f * way : 1 + 1.4f * (1 - after) * (1 - after);
    SetAlpha(*lights[i], std::min(1.f, alphas[i] * flare));
    lights[i]->object().SetLocalScale(glm::vec3(.6f + .4f * std::sqrt(after)));
    lights[i]->object().SetLocalAngles({0, 0, -12 * after});
  }
  for (auto& ring : rings) {
    ring->object().SetLocalScale(glm::vec3(.4f + 2.6f * std::sqrt(after)));
    SetAlpha(*ring, way < 1 ? 0 : 1 - after);
  }
  for (auto& word : words) {
    const float come = std::clamp((time - strikes - .1f) / .14f, 0.f, 1.f);
    word->SetLocalScale(glm::vec3(come ? .7f + .3f * come + .1f * std::sin(come * 3.14f) : .001f));
  }
  for (size_t i = 0; i < sparks.size(); ++i) {  // each in a fixed direction of its own
    const float turn = float(i) * 2.4f, speed = .45f + .55f * std::fmod(float(i) * .7549f, 1.f);
    const float far = 900 * speed * (1 - std::exp(-after * 4)), fall = 420 * after * after;
    sparks[i]->object().SetLocalPosition({std::cos(turn) * far, std::sin(turn) * far * .7f - fall + 48, 0});
    sparks[i]->object().SetLocalAngles({0, 0, 300 * after * (i % 2 ? 1 : -1)});
    SetAlpha(*sparks[i], way < 1 ? 0 : std::min(1.f, 2 - 2 * after));
  }
}
