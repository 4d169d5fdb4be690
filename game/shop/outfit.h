#pragma once
#include "game/shop/catalogue.h"

// What is tried on: one piece for each part of the body.
class Outfit {
 public:
  explicit Outfit(std::vector<std::string> worn = {}) : pieces(worn), own(std::move(worn)) {}

  void Put(const std::string& costume, bool staysOn);  // what is on already is taken off, unless it stays
  bool Has(const std::string& costume) const;
  const std::vector<std::string>& Pieces() const { return pieces; }
  std::vector<CharacterShopItem> ToBuy() const;

 private:
  std::vector<std::string> pieces, own;  // own: what the character came in, and the player has not touched
};
