#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/rows.h"
#include "game/lobby/shop/owned.h"

// A page of the shop: a list of cards, and filters that say what is in it.
struct ShopTab : Component {
  virtual void Init() = 0;             // it is shown
  virtual void OnClick_Filter(int) {}  // one kind of its goods
  virtual void RefreshItems() {}       // the player has bought something, or has other money than before
};

struct GoodsTab : ShopTab {
  Ref<Object> itemViewTr;
  std::vector<Ref<Object>> filterObjs;  // each marks its filter as the chosen one

 protected:
  void ToStart();
};

// A thing on sale.
struct GoodsCard : Component {
  Ref<Label> uiText, uiPrice;
  Ref<Image> uiImage;
  std::array<Ref<Object>, 2> buttons;     // when it is owned, when it is for sale
  std::array<Ref<Object>, 2> moneyIcons;  // cash, SP
  Maybe<Object> selectedObj, period;
  Maybe<Label> periodText;

 protected:
  void Show(const ShopItem& item, const char* pictures, bool isOwned);
  void Mark(bool isChosen);
};
