#pragma once
#include <map>
#include <span>

#include "engine/core/steps.h"
#include "engine/render/models/renderer.h"
#include "game/match/bodies/character.h"
#include "game/match/weapons/weapon.h"

struct Equip3;

// Dresses bodies: a head by the character's name, clothes by items, and the character's own wherever they leave
// something uncovered. In the lobby bodies hold a weapon too; in a match the inventory sees to that.
struct EquipManager {
  ENUM_IN(Part, int, Head_Upper = 0, Head_Goggle = 1, Head_Band = 2, Head_Set = 3, Face = 6, Face_Mask = 7,
          Face_Goggle = 8, Chest = 11, Chest_Scabbard = 12, Chest_Back = 13, Hand = 16, Arm_Short = 17, Arm_Long = 18,
          Leg = 21, Leg_Holster = 22, Leg_Guard = 23, Foot = 26, Foot_Add = 27, Accessory_Left = 31,
          Accessory_Right = 32, Accessory_Belt = 33, Accessory_Thigh = 34, Chest2 = 300, HandRight = 301,
          Arm_ShortRight = 302, Arm_LongRight = 303, FootRight = 304, Foot_AddRight = 305, Head = 306, Head2 = 307)

  static Character::Gender GetGender(std::string_view character);

  // A body to look at, in his own clothes and without a weapon; none for a name that is no character's.
  static Ref<Object> Create(const std::string& character);

  // Head and shoulders of him, in what he wears; none for a number that is no character's.
  static Asset<Picture> FaceOf(uint16_t character, std::span<const int32_t> cids = {});

  static void SetHead(Equip3& body, const std::string& character);
  static void SetCloth(Equip3& body, const std::vector<std::string>& itemcodes);
  static void SetCloth(Equip3& body, std::span<const int32_t> cids);  // 0: an empty place
  static void SetTeam(Equip3& body, Colour colour);                   // stays, whatever is worn later
  static void SetEdge(Equip3& body, Colour colour);                   // a line around it
  static void SetWeapon(Equip3& body, const std::string& itemcode);   // "": none
};

// What a body wears, all on its skeleton and drawn as one.
struct Equip3 : Component {
  std::map<EquipManager::Part, Asset<Model>> SMRs;  // what is seen of each part; none: it is bare
  Asset<Model> Head, Hair, Side;                    // also under a mask; the colour of its side, in a match
  Ref<ModelRenderer> Looks;
  Ref<Object> Bones;
  Ref<Weapon> _Weapon;  // in the hands of a body that is looked at
  std::string _Name;    // of the character, in small letters

  bool Shows(EquipManager::Part part) const { return SMRs.contains(part); }
};
