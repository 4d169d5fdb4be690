#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// The four grenades of the event mode: how many are left, what points can buy, and when the next can be thrown.
struct GrenadeModeUI : Component {
  struct GrenadeItem {
    Ref<Object> mainObj, selectObj, coolTimeObj, noneObj, purchaseObj;
    Ref<Image> coolTimeImg;
    Ref<Label> coolTimeTxt, bulletTxt, price;
  };
  std::array<GrenadeItem, 4> grenadeItem;
  Ref<Label> uiPoint;
  Ref<Object> infoPopup;

  void OnClick_Purchase(int index);
  void InfoPointerDown() { Show(infoPopup); }
  void InfoPointerUp() { Hide(infoPopup); }
  void RefreshPoint();
  void SetBulletCount();

  void Started() override;
  void Disabled() override { Hide(infoPopup); }  // the end of the press is no longer reported
  void Frame() override;

 private:
  void Mark(int index);
  void ShowCooling(size_t index) const;
  int marked = 0, shownPoints = 0;
};
