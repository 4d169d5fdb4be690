#pragma once
#include "game/lobby/shop/catalogue.h"

// What is tried on: one piece for each part of the body.
class Outfit {
 public:
  explicit Outfit(std::vector<std::string> worn = {}) : pieces(worn), own(std::move(worn)) {}

  void Put(const std::string& costume, bool staysOn);  // what is on already is taken off, unless it stays
  void Bought(const std::string& costume) { own.push_back(costume); }
  bool Has(const std::string& costume) const;
  const std::vector<std::string>& Pieces() const { return pieces; }
  std::vector<CharacterShopItem> ToBuy() const;

 private:
  std::vector<std::string> pieces;
  std::vector<std::string> own;  // not to be paid for: what the character came in, and what was bought meanwhile
};
