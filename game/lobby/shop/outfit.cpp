#include "game/lobby/shop/outfit.h"

#include <algorithm>

#include "game/lobby/shop/owned.h"
#include "messages/find.h"

// Some trousers cover the feet.
static bool Replaces(const std::string& one, const std::string& other) {
  struct Place {
    equipType type;
    bool coversFeet;
    bool Covers(equipType part) const { return type == part || (coversFeet && part == equipType::Foot); }
  };
  const auto placeOf = [](const std::string& costume) {
    const int part = CSVManager::Instance().GetIntItem(CSVList::Equipitems, "ITEMCODE", costume, "CHR_ITEM");
    return Place{Sort_LobbyUIItem::GetEquitType(part), part == 254 || part == 255};
  };
  const Place a = placeOf(one), b = placeOf(other);
  return a.Covers(b.type) || b.Covers(a.type);
}

bool Outfit::Has(const std::string& costume) const { return std::count(pieces.begin(), pieces.end(), costume); }
void Outfit::Put(const std::string& costume, bool staysOn) {
  const bool wasOn = Has(costume);
  std::erase_if(pieces, [&](auto& piece) { return Replaces(costume, piece); });
  if (!wasOn || staysOn) pieces.push_back(costume);
  std::erase(own, costume);
}
std::vector<CharacterShopItem> Outfit::ToBuy() const {
  std::vector<CharacterShopItem> all;
  for (const std::string& piece : pieces) {
    if (std::count(own.begin(), own.end(), piece)) continue;
    const CharacterShopItem* item = FindBy(Catalogue::Get().characters, &ShopItem::itemCode, piece);
    if (item && !IsOwned(*item)) all.push_back(*item);
  }
  return all;
}
