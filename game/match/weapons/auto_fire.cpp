#include "game/match/weapons/auto_fire.h"

#include "game/common/data/game_optione.h"
#include "game/match/characters/character.h"
#include "game/match/controls/input_manager.h"
#include "game/match/weapons/grenade.h"
#include "game/match/weapons/shots.h"
#include "messages/match_rules.h"

COMPONENT(AutoFire, Component)

namespace {
constexpr float maxDistance = 15;  // metres
}  // namespace

bool AutoFire::IsOn() const { return isAllowed && Game_Optione::AutoFireValue == 1; }
void AutoFire::SetWeapon(Ref<Weapon> to) {
  weapon = dynamic_cast<Grenade*>(to.get()) ? nullptr : to;
  range = weapon && weapon->_Data._Group == Weapon::Group::Knife ? MatchRules::meleeRange : MatchRules::gunRange;
}
void AutoFire::Update() {
  if (!IsOn() || !weapon || !weapon->IsReady() || InputBlock::Fire) return;
  const Character& self = *object().Get<Character>();
  const Character* other = Shots::FindEnemy(self, range);
  if (other && glm::distance(object().Position(), other->object().Position()) < maxDistance) weapon->Fire();
}
