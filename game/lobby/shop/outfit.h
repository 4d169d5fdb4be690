#pragma once
#include "game/lobby/shop/catalogue.h"

// Clothes being tried on: one item for each part of the body.
class Outfit {
 public:
  explicit Outfit(std::vector<std::string> worn = {}) : pieces(worn), own(std::move(worn)) {}

  void Put(const std::string& costume, bool staysOn);  // takes off an item that is already on, unless staysOn
  void Bought(const std::string& costume) { own.push_back(costume); }
  bool Has(const std::string& costume) const;
  const std::vector<std::string>& Pieces() const { return pieces; }
  std::vector<CharacterShopItem> ToBuy() const;

 private:
  std::vector<std::string> pieces;
  std::vector<std::string> own;  // no need to pay for these: worn at first, or bought in the meantime
};
