#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// What settings and tab bars are made of. Each reports the player's choice, and what code chose, to its callback.

// One of several buttons is chosen; the others are not.
struct OptionButtons : Component {
  std::vector<Ref<Object>> ButtonOn;  // what marks each as chosen
  int choose = 0;
  bool EnableTodo = true;  // chooses again whenever it is shown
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

// A slider from 0 to 1 with its value beside it and buttons for more and less.
struct OptionSliderBar : Component {
  Ref<Slider> slider;
  Ref<Label> sliderText;
  bool UseSliderInterval = false;  // in steps of five shown units
  float Max = 100, ButtonValue = .1f;
  std::function<void(float)> valueChangDo;

  void Enabled() override { OnValueChang(); }
  void Setslider(float to);
  void sliderButtonClick(bool more);
  void OnValueChang();
  float processValue(float value) const;
};
