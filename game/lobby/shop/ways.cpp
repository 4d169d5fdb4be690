#include "game/lobby/shop/ways.h"

#include <algorithm>

static const ShopWay all[] = {
    eShopType::Capsule,       eShopType::Weapon,          weaponType::SniperRifle, weaponType::SecondaryWeapon,
    weaponType::MeleeWeapon,  weaponType::ThrowingWeapon, eShopType::Character,    equipType::Head,
    equipType::Face,          equipType::Chest,           equipType::Arm,          equipType::Leg,
    equipType::Foot,          equipType::Accessory,       eShopType::Item,         eItemItemType::Package,
    weaponType::AssaultRifle, weaponType::MachineGun};

ShopWay ShopWay::Of(int number) { return all[size_t(number) < std::size(all) ? number : 0]; }
int ShopWay::Number() const { return int(std::find(std::begin(all), std::end(all), *this) - all); }
