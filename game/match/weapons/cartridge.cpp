#include "game/match/weapons/cartridge.h"

#include "engine/physics/physics.h"
#include "game/match/characters/character.h"
#include "game/match/characters/player_move.h"

COMPONENT(Cartridge, Effect)

namespace {
constexpr float earshot = 20;  // metres
constexpr float thickness = .006f, bounce = .35f, minSpeed = .5f, minRingSpeed = 2;

// Revolvers and the like don't eject cases.
bool KeepsCases(const Weapon& weapon) {
  return weapon.WeaponType == Weapon::Kind::Revolver || weapon.isWaterGun ||
         weapon.OriginName.find("Flintlock") != std::string::npos ||
         weapon.OriginName.find("RUBBER BAND GUN") != std::string::npos;
}
}  // namespace

void Cartridge::Eject(const Weapon& weapon, const Object& port, float side) {
  if (KeepsCases(weapon)) return;
  const char* name = weapon.OriginName.find("AA-12") != std::string::npos ? "CartridgeBig" : "Cartridge";
  const auto shell =
      dynamic_cast<Cartridge*>(Effect::Show(name, port.Position(), weapon.Owner->object().Forward()).get());
  if (!shell) return;
  const Object& body = weapon.Owner->object();
  shell->SetDistance(earshot);
  shell->velocity = port.Right() * side * Random::Between(1.6f, 2.4f) + glm::vec3(0, Random::Between(1, 1.8f), 0);
  if (const Ref<PlayerMove> move = weapon.Owner->Move)
    shell->velocity += (body.Forward() * move->m_currentDir.z + body.Right() * move->m_currentDir.x) *
                       weapon.Owner->Status.Current.MoveSpeed;
  shell->spin = {Random::Between(400, 900), Random::Between(-500, 500), 0};
  const auto below = Physics::Raycast(port.Position(), {0, -1, 0}, 10, PersonModel::ObjectLayer);
  shell->ground = (below ? below->point.y : port.Position().y - 10) + thickness;
  shell->isAtRest = false;
}

void Cartridge::OnUpdate() {
  if (!isAtRest) Fly(float(Time::frame));
  Effect::OnUpdate();
}
void Cartridge::Fly(float seconds) {
  velocity += Physics::gravity * seconds;
  glm::vec3 at = object().Position() + velocity * seconds;
  object().SetRotation(RotationFromAngles(spin * seconds) * object().Rotation());
  if (at.y < ground) {
    at.y = ground;
    if (velocity.y < -minRingSpeed && sound) sound->Play();
    velocity *= glm::vec3(.5f, -bounce, .5f);
    spin *= .5f;
    isAtRest = velocity.y < minSpeed;
    if (isAtRest) object().SetAngles({0, object().Angles().y, 0});
  }
  object().SetPosition(at);
}
