#include "game/match/characters/in_game_object.h"

#include "game/match/characters/character.h"
#include "game/match/weapons/auto_fire.h"

COMPONENT(HitBox, Component, Part_)
COMPONENT(InGameObject, PersonModel)

void HitBox::Created() { Owner = object().GetInAncestors<InGameObject>(); }

int HitBox::CalculateDamage(int damage) const {
  const StatusCharacter& of = Owner->Status.Current;
  auto reduced = [damage](double share, double protection) { return damage * share * (1 - protection / 100); };
  auto byPart = [&] {
    switch (Part_) {
      case Part::Head:
        return reduced(.8, of.ProtectHead);
      case Part::Arm:
        return reduced(.3, of.ProtectUpper);
      case Part::Leg:
        return reduced(.25, of.ProtectLeg);
      case Part::Body:
        return reduced(.55, of.ProtectUpper);
      default:
        return double(damage);
    }
  };
  const Ref<Character>& shooter = Character::MyPlayer;
  const bool isAutoFire = shooter && shooter->_AutoFire && shooter->_AutoFire->IsOn();
  return int(byPart() * (isAutoFire ? .6f : 1));
}

void HitBox::Damage(int hp, glm::vec3 force, Character* shooter, const std::string& weapon) {
  Owner->Damage({hp, force, shooter, Part_, weapon});
}

void InGameObject::OnAwake() {
  PersonModel::OnAwake();
  RightHand = object().Find("Bip01 R Grip");
  LeftHand = object().Find("Bip01 L Hand");
}
