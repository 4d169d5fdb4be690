#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

struct ObserverHpUI_Item : Component {
  Ref<Image> hpBar;
  Ref<Label> UserName, userNum;
};
struct ObserverHpUI : Component {
  std::array<Ref<ObserverHpUI_Item>, 12> items;
  Ref<Image> Teamback, Individualback;
};

// What a spectator sees beside the match: everybody's health, and how he watches.
struct ObserverUI : Component {
  std::array<Ref<Object>, 2> ButtonSelects;
  Ref<ObserverHpUI> HpUI;
  Ref<Image> Penetration;
  Ref<Object> Show_JoyStick_UI;
};
