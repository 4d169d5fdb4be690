#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// The four grenades of the event mode.
struct GrenadeModeUI : Component {
  struct GrenadeItem {
    Ref<Object> mainObj, selectObj, coolTimeObj, noneObj, purchaseObj;
    Ref<Image> coolTimeImg;
    Ref<Label> coolTimeTxt, bulletTxt;
  };
  std::array<GrenadeItem, 4> grenadeItem;
  Ref<Label> uiPoint;
  Ref<Object> infoPopup;

  void OnClick_Grenade(int) {}
  void RefreshPoint() {}
  void SetBulletCount() {}
  void ThrowGrenade(int) {}
};
