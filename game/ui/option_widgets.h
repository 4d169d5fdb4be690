#pragma once
#include <optional>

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

// Captions of a drop-down from the language table.
struct DropdownOptionSetting : Component {
  Maybe<DropDown> targetDropdown;  // else the one on the same element
  std::vector<int> languageNum;
  std::vector<std::string> addText;  // before each
  bool offCheck = false;             // cannot be used once its captions are there

  void Created() override;
  void Enabled() override { StartSetting(); }
  void StartSetting();
  std::string GetValueText(int option) const;
};

// A drop-down whose options are written as {"index":1866,"args":["A"],"extraValue":3}: a text of the table with its
// arguments, the first of which also stands before it, and a value that goes with it.
struct DropdownEx : DropDown {
  void Created() override;
  std::optional<int> GetExtraValue(int option) const;
  std::optional<int> GetSelectedExtraValue() const { return GetExtraValue(value); }
  void Select(int option, bool bNotify) { bNotify ? Set(option) : SetQuietly(option); }
  void Select_byExtraValue(int wanted, bool bNotify);  // changes nothing when no option has it

 private:
  void Read();
  std::vector<std::string> written;
  std::vector<std::optional<int>> extra;
};

struct ToggleEx : Toggle {
  std::vector<Maybe<Object>> go_On, go_Off;  // shown while it is on, or off

  void Created() override;
  void Init() { SetQuietly(isDefaultOn); }

 protected:
  void ShowState() override;

 private:
  bool isDefaultOn = false;
};

struct ToggleGroupEx : ToggleGroup {
  void InitAllToggles();  // as their template has them; nobody is told
  Ref<Toggle> GetToggle(int index) const;
  Ref<Toggle> GetToggle(std::string_view name) const;
};
