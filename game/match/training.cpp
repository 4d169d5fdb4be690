#include "game/match/training.h"

#include "game/bodies/character.h"

void Training::Create(int count, const std::vector<Ref<Object>>& spawns) {
  constexpr uint16_t firstId = 65000, force = 1003, rifle = 110;
  XQ_GAMEROOM_USERINFO dummy;
  dummy.country = force;
  dummy.xq_equip_weapon_info = {{.primary_unique_id = rifle}};
  for (int i = 0; i < count && size_t(i) + 1 < spawns.size(); ++i) {
    dummy.id = uint16_t(firstId + i);
    dummy.nickname = "dummy" + std::to_string(i);
    if (Character::MyPlayer && Character::MyPlayer->Id == dummy.id) continue;
    const Ref<Character> body = Character::CreateCharacter(dummy, *spawns[size_t(i) + 1], false);
    if (!body) continue;
    body->InitializeWeapons(dummy);
    body->InitialzieEquipItem(dummy);
    body->IsDummy = true;
    body->SetTeamLook();
  }
}
