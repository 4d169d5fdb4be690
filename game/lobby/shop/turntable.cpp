#include "game/lobby/shop/turntable.h"

#include <utility>

#include "engine/core/screen.h"
#include "game/common/ui/ui_manager.h"

COMPONENT(Turntable, Component, side, height, wide)

void Turntable::Put(Asset<Model> model) {
  const Ref<LobbyCharacter> character = LobbyCharacter::Instance();
  if (!character) return;  // the game is quitting
  if (modelObject) {
    World::Destroy(modelObject.get());
    modelObject = nullptr;
    if (characterWasVisible) character->CharacterObjOnOff(true);
  }
  if (previousPage) character->CharacterObjSetting(*std::exchange(previousPage, std::nullopt), true);
  if (!model) return;
  characterWasVisible = character->characterObj && character->characterObj->IsActive();
  character->CharacterObjOnOff(false);
  modelObject = World::Make("Turning");
  modelObject->Add<ModelRenderer>()->SetModel(std::move(model));
  modelObject->SetLayer(int(Layer::UI), true);
  time = 0;
  Frame();
}
void Turntable::PutCharacter() {
  Put(nullptr);
  const Ref<LobbyCharacter> character = LobbyCharacter::Instance();
  if (!character || !character->characterObj) return;
  previousPage = character->CharacterPage();
  character->CharacterObjSetting(LobbyCharacter::Page::Details, true);
}
void Turntable::Frame() {
  if (!modelObject) return;
  time += float(Time::frame);
  constexpr float distance = 2.3f;
  const Object& camera = *UIManager::instance->characterCamera;
  const float unit = distance * std::tan(glm::radians(15.f)) / 540;  // metres
  const glm::vec2 picture = Screen::Size();
  const Asset<Model>& shown = modelObject->Get<ModelRenderer>()->model;
  const Model& model = *shown;
  const float aspect = picture.x / picture.y / (16 / 9.f);
  const float scale = wide * std::min(1.f, aspect) * unit / (2 * model.radius);
  modelObject->SetAngles({-8, 80 + 42 * std::sin(time * .7f), 0});
  modelObject->SetLocalScale(glm::vec3(scale));
  const glm::vec3 middle = camera.Position() + glm::vec3(side * unit * aspect, height * unit, distance);
  modelObject->SetPosition(middle - modelObject->Rotation() * (model.centre * scale));
}
