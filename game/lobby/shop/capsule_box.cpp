#include "game/lobby/shop/capsule_box.h"

#include "engine/core/time.h"
#include "engine/render/scene/camera.h"

COMPONENT(CapsuleBoxAnimation, Component, shake_decay, shake_intensity)
COMPONENT(CapsuleBox, Component, dark, veil, hull, helmet, coin, capsule, sealed, opened, view, states)

void CapsuleBoxAnimation::Shake(int abilityAmount) {
  if (abilityAmount > 1) {
    originRotation = object().LocalRotation();
    if (abilityAmount == 2) {
      shake_decay = .03f;
      shake_intensity = .3f;
    } else if (abilityAmount == 3) {
      shake_decay = .02f;
      shake_intensity = .5f;
    }
    remaining = shake_intensity;
  }
  Run(Move());
}
Routine CapsuleBoxAnimation::Move() {
  constexpr float minDecay = .005f;  // a decay of 0 would never end
  for (; remaining > 0; remaining -= std::max(shake_decay, minDecay)) {
    glm::quat turned = originRotation;
    turned.x += Random::Between(-remaining, remaining) * .6f;
    turned.z += Random::Between(-remaining, remaining) * .6f;
    object().SetLocalRotation(glm::normalize(turned));
    co_await Seconds(.05);
  }
  object().SetLocalAngles({0, 180, 0});
  object().Get<ClipPlayer>()->Play("open");
}
void CapsuleBoxAnimation::Close() { object().Get<ClipPlayer>()->Play("open", -1); }

void CapsuleBox::Enabled() { cameraPosition = Camera::Main()->object().Position(); }
void CapsuleBox::Disabled() {
  if (const auto camera = Camera::Main()) camera->object().SetPosition(cameraPosition);
}
void CapsuleBox::LateFrame() {
  Camera::Main()->object().SetPosition(cameraPosition + view->LocalPosition());
  veil->colour.a = dark->LocalScale().x;
  Show(veil, veil->colour.a > .01f);
  for (Object* state : states->Children()) Show(state, Is(state->name));
}
void CapsuleBox::Paint(const std::string& machine, bool takesGold) {
  for (auto [part, folder] : {std::pair(hull, "hulls/"), {helmet, "helmets/"}})
    if (auto model = AssetCache::Load<Model>("models/capsule/" + (folder + machine))) part->SetModel(model);
  coin->SetModel(AssetCache::Load<Model>(takesGold ? "models/goods/gold_coins#one" : "models/goods/silver_coins#one"));
}
void CapsuleBox::ShowLight(const std::array<Ref<Object>, 3>* lights, Grade grade) {
  for (auto* all : {&sealed, &opened})
    for (int i = Thing; i <= Great; ++i) Show((*all)[size_t(i)], all == lights && i == grade);
}
