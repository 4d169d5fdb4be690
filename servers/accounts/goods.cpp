#include "servers/accounts/goods.h"

#include <algorithm>
#include <regex>

#include "messages/bills.h"
#include "messages/find.h"
#include "servers/base/tables.h"

namespace servers {

namespace {

using Row = CsvTable::Row;

const std::map<std::string, Gift::Kind> currencyKinds = {
    {"SP", Gift::Sp},
    {"CASH", Gift::Cash},
    {"Supply Key", Gift::SupplyKey},
    {"Supply Coin", Gift::SupplyCoin},
    {"Silver Coin", Gift::SilverCoin},
    {"Gold Coin", Gift::GoldCoin},
    {"Event Coin", Gift::EventCoin},
};

}  // namespace

Goods::Goods(const std::string& contentFolder) {
  EachRow(contentFolder, "Weapon", [this](const Row& row) { weapons.push_back(WeaponRow::Of(row)); });
  EachRow(contentFolder, "Equipitems", [this](const Row& row) {
    costumes.push_back({row.Text("ITEMCODE"), row.Int("CID"), row.Text("NAME")});
  });
  EachRow(contentFolder, "Force", [this](const Row& row) {
    forces.push_back({uint16_t(row.Int("DEFINEID")), uint16_t(row.Int("UNIQUEID")), row.Text("FORCENAME")});
  });
  EachRow(contentFolder, "EmblemList", [this](const Row& row) { emblems.push_back(row.Int("ID")); });
  EachRow(contentFolder, "TitleList", [this](const Row& row) { titles.push_back(row.Int("ID")); });
  EachRow(contentFolder, "Webitems", [this](const Row& row) {
    webItems.push_back({uint32_t(row.Int("CID")), row.Text("NAME"), WebItem::Type(row.Int("TYPE"))});
  });
  EachRow(contentFolder, "WeaponShopList",
          [this](const Row& row) { resalePrices.emplace(row.Text("ITEMCODE"), row.Int("RESELL_PRICE")); });
  for (const char* shop : {"WeaponShopList", "CharacterShopList", "ItemShopList", "CashShopList", "PassShopList"}) {
    EachRow(contentFolder, shop, [this](const Row& row) {
      const PriceTag tag = PriceTag::Of(row);
      if (tag.currency == Currency::RealMoney) storePrices[StoreProductOf(tag.name)] = tag.price;
      if (const auto offer = OfferOf(tag)) offers.emplace(offer->id, *offer);
    });
  }
  EachRow(contentFolder, "EventShopList", [this](const Row& row) {
    if (const auto offer = OfferOf(PriceTag::Of(row))) eventOffers.push_back(*offer);
  });
  EachRow(contentFolder, "CapsuleShopList", [this](const Row& row) {
    const auto machine = uint16_t(row.Int("MACHIN_NO"));
    if (machines.empty() || machines.back().id != machine) return void(machines.push_back({machine, machine % 2 == 1}));
    auto gift = FindGift(row.Text("NAME"));
    if (!gift) return;
    if (const int days = row.Int("PERIOD"); days > 0) gift->days = days;
    machines.back().prizes.push_back({uint32_t(row.Int("CID")), *gift, row.Int("MAIN") == 1, row.Int("COUNT")});
  });
}

std::optional<Offer> Goods::OfferOf(const PriceTag& tag) const {
  auto gift = tag.weapon.empty() ? FindGift(tag.name) : Gift{.kind = Gift::Item, .code = tag.weapon};
  if (!gift) return {};
  if (tag.days > 0) gift->days = uint32_t(tag.days);
  return Offer{tag, *gift};
}

const WeaponRow* Goods::FindWeapon(const std::string& code) const { return FindBy(weapons, &WeaponRow::code, code); }

// Clients append "_1" to the names of the player's own weapons, such as a thrown grenade.
const WeaponRow* Goods::FindNamedWeapon(const std::string& name) const {
  constexpr std::string_view own = "_1";
  return FindBy(weapons, &WeaponRow::name, name.ends_with(own) ? name.substr(0, name.size() - own.size()) : name);
}

const Costume* Goods::FindCostume(const std::string& code) const { return FindBy(costumes, &Costume::code, code); }

const WebItem* Goods::FindWebItem(uint32_t id) const { return FindBy(webItems, &WebItem::id, id); }

int32_t Goods::ResalePrice(const std::string& weapon) const {
  const auto found = resalePrices.find(weapon);
  return found == resalePrices.end() ? 0 : found->second;
}

const Offer* Goods::FindOffer(int32_t id) const {
  const auto found = offers.find(id);
  return found == offers.end() ? nullptr : &found->second;
}

std::optional<Gift> Goods::FindGift(std::string_view text) const {
  static const std::regex amount("([0-9]{1,8}) (.+?)s?"), some("(.+) x([0-9]{1,8})"),
      rental("(.+) \\(([0-9]{1,4}) Days?\\)");
  std::string name(text);
  Gift gift;
  if (std::smatch found; std::regex_match(name, found, amount)) {
    if (const auto kind = currencyKinds.find(found[2]); kind != currencyKinds.end())
      return Gift{.kind = kind->second, .count = std::stoi(found[1])};
  }
  if (std::smatch found; std::regex_match(name, found, some)) {
    gift.count = std::stoi(found[2]);
    name = found[1].str();
  } else if (std::regex_match(name, found, rental)) {
    gift.days = std::stoi(found[2]);
    name = found[1].str();
  }
  if (const auto kind = currencyKinds.find(name); kind != currencyKinds.end()) {
    gift.kind = kind->second;
  } else if (const WeaponRow* weapon = FindNamedWeapon(name)) {
    gift.kind = Gift::Item;
    gift.code = weapon->code;
  } else if (const Costume* costume = FindBy(costumes, &Costume::name, name)) {
    gift.kind = Gift::Item;
    gift.code = costume->code;
  } else if (const WebItem* item = FindBy(webItems, &WebItem::name, name)) {
    gift.kind = Gift::WebItem;
    gift.id = item->id;
  } else if (const Force* force = FindBy(forces, &Force::name, name)) {
    gift.kind = Gift::Character;
    gift.id = force->id;
  } else {
    return {};
  }
  return gift;
}

}  // namespace servers
