#include "game/lobby/shop/weapon_stat.h"

#include "game/common/data/language.h"
#include "game/lobby/shop/texts.h"

COMPONENT(WeaponStat, Component, label, change, pieces, inHand, inHandLine)

std::vector<WeaponValue> ValuesOf(const CSVManager::Row& weapon) {
  const WeaponValue damage{Texts::damage, weapon.Int("DAMAGE") / 3};
  const weaponType kind = WeaponTypeOf(weapon);
  if (kind == weaponType::ThrowingWeapon) return {};
  if (kind == weaponType::MeleeWeapon)
    return {damage,
            {Texts::range, weapon.Int("DIST_RATE") / 2},
            {Texts::reach, weapon.Int("LIMIT_DISTANCE")},
            {Texts::rateOfFire, weapon.Int("firing_rate") / 10}};
  return {damage,
          {Texts::accuracy, weapon.Int("ACCURACY_INFO")},
          {Texts::recoil, weapon.Int("RECOIL_INFO"), true},
          {Texts::weight, weapon.Int("WEIGHT"), true},
          {Texts::rateOfFire, weapon.Int("FIRE_DELAY")}};
}
std::string AmmoOf(const CSVManager::Row& weapon) {
  const weaponType kind = WeaponTypeOf(weapon);
  if (kind == weaponType::MeleeWeapon) return "";
  if (kind == weaponType::ThrowingWeapon) return "2";
  return weapon.Text("ROUND") + " / " + weapon.Text("BULLET");
}

void FillPieces(std::array<Ref<Image>, 10>& pieces, float value, float max) {
  for (size_t i = 0; i < pieces.size(); ++i) pieces[i]->SetFill(value / max * 10 - float(i));
}
void WeaponStat::Set(const WeaponValue& weapon, const WeaponValue* other) {
  const Colour better(.37f, .84f, .55f), worse(1, .62f, .42f);
  label->SetText(GetText(weapon.name));
  FillPieces(pieces, float(weapon.value), 100);
  Show(inHand, other);
  Show(change, other && other->value != weapon.value);
  if (!other) return;
  inHandLine->SetFill(float(other->value) / 100);
  change->SetText(fmt::format("{:+}", weapon.value - other->value));
  change->SetColour((weapon.value > other->value) != weapon.lessIsBetter ? better : worse);
}
