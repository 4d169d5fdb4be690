// Everything that can be owned in the game, read from the client's tables.
#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "messages/possessions.h"
#include "messages/price_tag.h"
#include "messages/weapon_row.h"
#include "messages/web_item.h"

namespace servers {

struct Costume {
  std::string code;
  int32_t id = 0;
  std::string name;
};

struct Force {
  uint16_t id = 0;       // in an account's characters
  uint16_t country = 0;  // in matches
  std::string name;
};

// Something a player receives, as tables name it: "500 SP", "Supply Key x2", "2 Gold Coins", "Moray (7 Days)", "Toller"
// (permanent).
struct Gift {
  enum Kind : uint8_t { Sp, Cash, Item, Character, WebItem, SupplyKey, SupplyCoin, SilverCoin, GoldCoin, EventCoin };
  Kind kind = Sp;
  std::string code;  // of a weapon or costume
  uint32_t id = 0;   // of a character or web item
  uint32_t days = permanentDays;
  int32_t count = 1;  // for currencies, the amount
  FIELDS(kind, code, id, days, count)
};

struct Offer : PriceTag {
  Gift gift;
};

struct CapsuleMachine {
  struct Prize {
    uint32_t id = 0;  // CID
    Gift gift;
    bool isMain = false;
    int32_t count = 0;  // capsules with this prize in a full machine
  };
  uint16_t id = 0;
  bool takesGold = false;  // false = silver
  std::vector<Prize> prizes;
};

struct Goods {
  explicit Goods(const std::string& contentFolder);  // a missing table counts as empty

  const WeaponRow* FindWeapon(const std::string& code) const;
  const WeaponRow* FindNamedWeapon(const std::string& name) const;
  const Costume* FindCostume(const std::string& code) const;
  const WebItem* FindWebItem(uint32_t id) const;
  const Offer* FindOffer(int32_t id) const;                   // by its ITEMID, in any shop
  std::optional<Gift> FindGift(std::string_view name) const;  // by its name in the tables
  int32_t ResalePrice(const std::string& weapon) const;       // in SP; 0 = can't be sold

  std::vector<WeaponRow> weapons;
  std::vector<Costume> costumes;
  std::vector<Force> forces;
  std::vector<int32_t> emblems, titles;
  std::vector<WebItem> webItems;
  std::map<int32_t, Offer> offers;             // by ITEMID
  std::vector<Offer> eventOffers;              // for the season's coins
  std::map<std::string, int32_t> storePrices;  // in baht, by the phone store's product id
  std::map<std::string, int32_t> resalePrices;
  std::vector<CapsuleMachine> machines;

 private:
  std::optional<Offer> OfferOf(const PriceTag& tag) const;  // nullopt if its item doesn't exist
};

}  // namespace servers
