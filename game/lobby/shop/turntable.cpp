#include "game/lobby/shop/turntable.h"

#include <utility>

#include "engine/core/screen.h"
#include "game/ground/ui/ui_manager.h"

COMPONENT(Turntable, Component, side, height, wide)

void Turntable::Put(Asset<Model> model) {
  const Ref<LobbyCharacter> character = LobbyCharacter::Instance();
  if (!character) return;  // the game is quitting
  if (thing) {
    World::Destroy(thing.get());
    thing = nullptr;
    if (characterWasThere) character->CharacterObjOnOff(true);
  }
  if (cameFrom) character->CharacterObjSetting(*std::exchange(cameFrom, std::nullopt), true);
  if (!model) return;
  characterWasThere = character->characterObj && character->characterObj->IsActive();
  character->CharacterObjOnOff(false);
  thing = World::Make("Turning");
  thing->Add<ModelRenderer>()->SetModel(std::move(model));
  thing->SetLayer(int(Layer::UI), true);
  time = 0;
  Frame();
}
void Turntable::PutCharacter() {
  Put(nullptr);
  const Ref<LobbyCharacter> character = LobbyCharacter::Instance();
  if (!character || !character->characterObj) return;
  cameFrom = character->CharacterPage();
  character->CharacterObjSetting(LobbyCharacter::Page::Details, true);
}
void Turntable::Frame() {
  if (!thing) return;
  time += float(Time::frame);
  constexpr float distance = 2.3f;
  const Object& camera = *UIManager::instance->characterCamera;
  const float unit = distance * std::tan(glm::radians(15.f)) / 540;  // metres
  const glm::vec2 picture = Screen::Size();
  const Asset<Model>& shown = thing->Get<ModelRenderer>()->model;
  const Model& model = *shown;
  const float shape = picture.x / picture.y / (16 / 9.f);
  const float scale = wide * std::min(1.f, shape) * unit / (2 * model.radius);
  thing->SetAngles({-8, 80 + 42 * std::sin(time * .7f), 0});
  thing->SetLocalScale(glm::vec3(scale));
  const glm::vec3 middle = camera.Position() + glm::vec3(side * unit * shape, height * unit, distance);
  thing->SetPosition(middle - thing->Rotation() * (model.centre * scale));
}
