#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/rows.h"
#include "game/lobby/shop/owned.h"

// A page of the shop: a list of cards, and filters for it.
struct ShopTab : Component {
  virtual void Init() = 0;             // called when the page is shown
  virtual void OnClick_Filter(int) {}  // shows one category of its goods
  virtual void RefreshItems() {}       // after a purchase, or when the player's money has changed
  virtual void ShowAll() {}            // adds what the tutorial has hidden
};

struct GoodsTab : ShopTab {
  Ref<Object> itemViewTr;
  std::vector<Ref<Object>> filterObjs;  // mark the selected filter

 protected:
  void ToStart();
};

// An item for sale.
struct GoodsCard : Component {
  Ref<Label> uiText, uiPrice;
  Ref<Image> uiImage;
  std::array<Ref<Object>, 2> buttons;     // for owned items, for items for sale
  std::array<Ref<Object>, 2> moneyIcons;  // cash, SP
  OptionalRef<Object> selectedObj, period;
  OptionalRef<Label> periodText;

 protected:
  void Show(const ShopItem& item, const char* pictures, bool isOwned);
  void Mark(bool isChosen);
};
