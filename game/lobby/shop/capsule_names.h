#pragma once
#include "game/lobby/shop/capsule_box.h"
#include "messages/capsules.h"

// Data about capsule machines and their prizes.
std::string MachineName(uint16_t machine);
int CapsulesIn(const CAPSULE_INFO& machine);

struct Prize {
  std::string name;
  bool isWeapon = false;
  int days = 0;  // 0 = permanent
  CapsuleBox::Grade grade = CapsuleBox::Thing;
  std::string instead = {};  // see `SpInsteadText`

  static Prize Of(const SUB_CAPSULE_INFO& prize);
  static Prize Of(const CAPSULE_RESULT_INFO& won);
  Asset<Picture> GetPicture() const;
  std::string Description() const;  // "Tern (30DAYS)", and `instead` on the next line
};
