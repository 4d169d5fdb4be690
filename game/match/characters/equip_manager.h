#pragma once
#include <map>
#include <span>

#include "engine/core/steps.h"
#include "engine/render/models/renderer.h"
#include "game/match/characters/character.h"
#include "game/match/weapons/weapon.h"

struct Equip3;

// Dresses characters: a head by the character's name, clothes by items, and default clothes on parts that no item
// covers. In the lobby it also puts a weapon into their hands; in a match the inventory does that.
struct EquipManager {
  ENUM_IN(Part, int, Head_Upper = 0, Head_Goggle = 1, Head_Band = 2, Head_Set = 3, Face = 6, Face_Mask = 7,
          Face_Goggle = 8, Chest = 11, Chest_Scabbard = 12, Chest_Back = 13, Hand = 16, Arm_Short = 17, Arm_Long = 18,
          Leg = 21, Leg_Holster = 22, Leg_Guard = 23, Foot = 26, Foot_Add = 27, Accessory_Left = 31,
          Accessory_Right = 32, Accessory_Belt = 33, Accessory_Thigh = 34, Chest2 = 300, HandRight = 301,
          Arm_ShortRight = 302, Arm_LongRight = 303, FootRight = 304, Foot_AddRight = 305, Head = 306, Head2 = 307)

  static Character::Gender GetGender(std::string_view character);

  // Creates a character for display, in default clothes and without a weapon. Null if there is no such character.
  static Ref<Object> Create(const std::string& character);

  // Portrait of a character wearing these items. Null if there is no such character.
  static Asset<Picture> FaceOf(uint16_t character, std::span<const int32_t> cids = {});

  static void SetHead(Equip3& body, const std::string& character);
  static void SetCloth(Equip3& body, const std::vector<std::string>& itemcodes);
  static void SetCloth(Equip3& body, std::span<const int32_t> cids);  // 0 = empty slot
  static void SetTeam(Equip3& body, Colour colour);                   // kept when the clothes change
  static void SetEdge(Equip3& body, Colour colour);                   // outline colour
  static void SetWeapon(Equip3& body, const std::string& itemcode);   // "" = none
};

// What a character wears, joined into one model on its skeleton.
struct Equip3 : Component {
  std::map<EquipManager::Part, Asset<Model>> SMRs;  // visible mesh of each part; null = bare
  Asset<Model> Head, Hair, Side;  // head and hair are kept while masked; Side shows the team colour in a match
  Ref<ModelRenderer> Looks;
  Ref<Object> Bones;
  Ref<Weapon> _Weapon;  // held by a character on display
  std::string _Name;    // of the character, in lower case

  bool Shows(EquipManager::Part part) const { return SMRs.contains(part); }
};
