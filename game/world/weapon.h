#pragma once
#include "game/messages/match_shot.h"
#include "game/world/person_model.h"
#include "game/world/words.h"

struct Character;

// What hands hold. Its kind is how bodies hold it.
struct Weapon : PersonModel {
  using Kind = ThirdType;

  // A row of the table of weapons.
  struct Row {
    int Magazine = 0, Extra = 0, Damage = 0, Weight = 0;
    float Zoom = 1;
    int Group = 0;
    std::string Base;
  };

  Kind WeaponType = Kind::None;
  std::string OriginName;  // as the table names it
  int CurrentMagazine = 0, ExtraBullet = 0;
  Ref<Character> Owner;

  void FireReceiveTry(const std::vector<ShotHit>&, const std::string& /*shotWeapon*/) {}
  void ReloadReceiveTry() {}
  virtual void ReceiveEvent(AnimationType, ThirdType) {}
};

// One in each hand.
struct GunDual : Weapon {
  Maybe<Object> Left;
  void SetEnable(Ref<Object> leftHand);  // puts the left one there
};
