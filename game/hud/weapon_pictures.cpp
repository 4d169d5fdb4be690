#include "game/hud/weapon_pictures.h"

#include "engine/render/pictures/picture.h"
#include "game/data/csv_manager.h"
#include "game/ui/ui_base.h"

static std::string Without(std::string name, std::string_view part) {
  for (size_t at; (at = name.find(part)) != name.npos;) name.erase(at, part.size());
  return name;
}

Asset<Picture> WeaponPicture(std::string name) {
  if (name != "GOLD M4A1 MOD0_1") name = Without(Without(std::move(name), " MOD0"), " SILENCE");
  name = Without(std::move(name), "_1");
  const auto has = [&](std::string_view word) { return name.find(word) != name.npos; };
  const bool isThrown =
      has("Grenade") || has("Smoke") || has("Flashbang") || name == "HONOUR M67" || name == "HONOUR M18 SMOKE";
  return UIBase::GetShopImage("Weapon", name, !isThrown);
}
Asset<Picture> WeaponOutline(std::string name) {
  const auto base =
      CSVManager::Instance().GetStringItem(CSVList::Weapon, "NAME", Without(std::move(name), "_1"), "BASE");
  return UIBase::GetShopImage("Ingame", "Ingame_" + (base && !base->empty() ? *base : "AK74"), false);
}
