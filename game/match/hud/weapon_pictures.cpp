#include "game/match/hud/weapon_pictures.h"

#include "engine/render/pictures/picture.h"
#include "game/common/data/csv_manager.h"
#include "game/common/ui/ui_base.h"

static std::string Without(std::string name, std::string_view part) {
  for (size_t at; (at = name.find(part)) != name.npos;) name.erase(at, part.size());
  return name;
}

bool IsThrown(std::string_view weapon) {
  const auto has = [&](std::string_view word) { return weapon.find(word) != weapon.npos; };
  return has("Grenade") || has("M67") || has("Smoke") || has("SMOKE") || has("FlashBang") || has("Flashbang");
}

Asset<Picture> WeaponPicture(std::string name) {
  if (name != "GOLD M4A1 MOD0_1") name = Without(Without(std::move(name), " MOD0"), " SILENCE");
  name = Without(std::move(name), "_1");
  return UIBase::GetShopImage("Weapon", name, true);
}
Asset<Picture> WeaponOutline(std::string name) {
  const auto base =
      CSVManager::Instance().GetStringItem(CSVList::Weapon, "NAME", Without(std::move(name), "_1"), "BASE");
  return UIBase::GetShopImage("Ingame", "Ingame_" + (base && !base->empty() ? *base : "AK74"), false);
}
