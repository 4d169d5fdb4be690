// What there is to own in the game, from the same tables that the client reads.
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
  uint16_t id = 0;       // what an account's character has
  uint16_t country = 0;  // what a match calls it
  std::string name;
};

// What a player gets. Tables name it: "500 SP", "Supply Key x2", "2 Gold Coins", "Moray (7 Days)", "Toller" for good.
struct Gift {
  enum Kind : uint8_t { Sp, Cash, Item, Character, WebItem, SupplyKey, SupplyCoin, SilverCoin, GoldCoin, EventCoin };
  Kind kind = Sp;
  std::string code;  // of an item: a weapon, or something to wear
  uint32_t id = 0;   // of a character or web item
  uint32_t days = forEver;
  int32_t count = 1;  // of money: how much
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
    int32_t count = 0;  // of its capsules, when the machine is full
  };
  uint16_t id = 0;
  bool takesGold = false;  // else silver
  std::vector<Prize> prizes;
};

struct Goods {
  explicit Goods(const std::string& contentFolder);  // a table that isn't there is empty

  const WeaponRow* FindWeapon(const std::string& code) const;
  const WeaponRow* FindNamedWeapon(const std::string& name) const;
  const Costume* FindCostume(const std::string& code) const;
  const WebItem* FindWebItem(uint32_t id) const;
  const Offer* FindOffer(int32_t id) const;                   // of any shop, by its ITEMID
  std::optional<Gift> FindGift(std::string_view name) const;  // as tables name it
  int32_t ResalePrice(const std::string& weapon) const;       // in SP; 0: nobody wants it

  std::vector<WeaponRow> weapons;
  std::vector<Costume> costumes;
  std::vector<Force> forces;
  std::vector<int32_t> emblems, titles;
  std::vector<WebItem> webItems;
  std::map<int32_t, Offer> offers;             // by ITEMID
  std::vector<Offer> eventOffers;              // of the season
  std::map<std::string, int32_t> storePrices;  // in baht, by what the phone's store calls it
  std::map<std::string, int32_t> resalePrices;
  std::vector<CapsuleMachine> machines;

 private:
  std::optional<Offer> OfferOf(const PriceTag& tag) const;  // none: it names nothing that there is
};

}  // namespace servers
