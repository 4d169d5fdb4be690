#include "servers/accounts/starter_items.h"

#include <algorithm>

#include "messages/find.h"

namespace servers {

static const WeaponRow* First(const Goods& goods, auto fits) {
  const auto found = std::find_if(goods.weapons.begin(), goods.weapons.end(), fits);
  return found == goods.weapons.end() ? nullptr : &*found;
}

// Puts the weapons into the first of two weapon sets. Only throwables are in all sets.
void GiveStarterItems(Account& account, const Goods& goods, const Options& options) {
  account.user.nick = noNickname;
  account.user.salary = 5000;
  account.clan.clan_in_grade = GradeInClan::GRADE_NOCLAN;
  constexpr int32_t experience = 3300;  // two or three matches before the first promotion
  if (!goods.forces.empty()) account.AddCharacter(goods.forces[0].id).exp = experience;
  account.wares.wares = {{1, {}}, {2, {}}};
  for (const XQ_WARE::Slot place : XQ_WARE::displayOrder) {
    const WeaponRow* wanted = place == XQ_WARE::Main ? goods.FindWeapon(options.mainWeapon) : nullptr;
    const WeaponRow* weapon = wanted ? wanted : First(goods, [=](auto& one) { return one.place == place; });
    if (!weapon) continue;
    const int32_t serial = account.AddItem(weapon->code).iasn;
    for (XQ_WARE& ware : account.wares.wares)
      if (&ware == &account.wares.wares[0] || XQ_WARE::IsInAllSets(place)) ware.iware[place] = serial;
  }
  const auto isForSnipers = [](const WeaponRow& one) { return one.group == WeaponGroup::Sniper; };
  if (const WeaponRow* rifle = First(goods, isForSnipers)) account.AddItem(rifle->code);  // sniper rooms require one
}

void GiveEverything(Account& account, const Goods& goods) {
  account.user.nick = "Veteran";
  account.user.rank = 34;
  account.user.cash = 99000;
  account.clan = {"Dockers", "Dockers", GradeInClan::GRADE_ADMIN};
  account.user.salary = 1234567;
  account.purse = {60, 60, 60, 60, 500};
  account.user.core_coin = account.user.normal_coin = account.user.clan_coin = 500;
  for (const WeaponRow& weapon : goods.weapons)
    if (!FindBy(account.items.items, &XQ_ITEM::itemcode, weapon.code)) account.AddItem(weapon.code);
  for (const Costume& costume : goods.costumes) account.AddItem(costume.code);
  for (size_t i = 1; i < goods.forces.size(); ++i) account.AddCharacter(goods.forces[i].id);
  for (const WebItem& item : goods.webItems) account.webItems.items.push_back({item.id, permanentDays, 5});
  for (int32_t emblem : goods.emblems) account.emblems.emblems.push_back({emblem, true, permanentDays, 0});
  for (int32_t title : goods.titles) account.titles.titles.push_back({title, true, permanentDays});
  if (!goods.emblems.empty()) account.emblems.current = goods.emblems[0];
  if (!goods.titles.empty()) account.titles.current = goods.titles[0];
  if (account.characters.characters.empty()) return;
  XQ_CHARACTER& character = account.characters.characters[0];
  character.exp = 255000;  // halfway through the rank
  size_t slot = 0;
  for (const char* worn : {"B2003", "B2016", "B2029", "B2034", "B2039"})  // beret, vest, holster, boots, radio
    for (const XQ_ITEM& item : account.items.items)
      if (item.itemcode == worn) character.equip_status[slot++] = item.iasn;
  character.win = 412;
  character.lose = 305;
  character.kill = 9120;
  character.death = 7654;
  account.record = {.matches = 717,
                    .hits = 50160,
                    .hitsOnHeadAndBody = 24080,
                    .headshotKills = 1733,
                    .assists = 2291,
                    .rounds = 1630,
                    .roundsSurvived = 870,
                    .missions = 96};
}

}  // namespace servers
