#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Widgets of settings and tab bars. The callbacks report changes by the player and by code alike.

// A row of buttons, one of which is selected.
struct OptionButtons : Component {
  std::vector<Ref<Object>> ButtonOn;  // the selection mark of each button
  int choose = 0;
  bool EnableTodo = true;  // selects `choose` again whenever the object is enabled
  std::function<void(int)> GetValueTodo;

  void Enabled() override;
  void TouchButton(int which);
};

struct OptionDropDown : Component {
  std::vector<std::string> Items;
  Ref<DropDown> drop;
  int choose = 0;
  std::function<void(int)> GetValueTodo;

  void Created() override;
  void ChangeValueToDo() { GetValue(drop->value); }
  void GetValue(int to);
};

// A slider from 0 to 1 with its value and buttons for less and more.
struct OptionSliderBar : Component {
  Ref<Slider> slider;
  Ref<Label> sliderText;
  bool UseSliderInterval = false;  // snaps to multiples of 5 of the displayed value
  float Max = 100, ButtonValue = .1f;
  std::function<void(float)> valueChangDo;

  void Enabled() override { OnValueChang(); }
  void Setslider(float to);
  void sliderButtonClick(bool more);
  void OnValueChang();
  float processValue(float value) const;
};
