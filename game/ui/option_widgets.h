#pragma once
#include <nlohmann/json_fwd.hpp>

#include "engine/ui/widgets.h"
#include "game/engine.h"

// One of several buttons is chosen; the others are not. Tab bars too.
struct OptionButtons : Component {
  std::vector<Ref<Object>> ButtonOn;  // what marks each as chosen
  int choose = 0;
  bool EnableTodo = true;
  std::function<void(int)> GetValueTodo;

  void Enabled() override;
  void TouchButton(int which);
};

struct OptionDropDown : Component {
  std::vector<std::string> Items;
  Ref<DropDown> drop;
  int choose = 0;
  std::function<void(int)> GetValueTodo;

  void Started() override;
  void ChangeValueToDo();
  void GetValue(int to);
};

// A slider with its value beside it and buttons for more and less.
struct OptionSliderBar : Component {
  Ref<Slider> slider;
  Ref<Label> sliderText;
  bool UseSliderInterval = false;  // in steps of five
  float Max = 100, ButtonValue = .1f;
  std::function<void(float)> valueChangDo;

  void Enabled() override;
  void Frame() override;
  void Setslider(float to);
  void sliderButtonClick(bool more);
  void OnValueChang();
  float processValue(float value) const;
};

// Captions of a drop-down from the language table.
struct DropdownOptionSetting : Component {
  Maybe<DropDown> targetDropdown;
  std::vector<int> languageNum;
  std::vector<std::string> addText;  // before each
  bool offCheck = false;             // it is closed once its captions are there

  void Started() override { StartSetting(); }
  void Enabled() override;
  void StartSetting();
  std::string GetValueText(int option) const;

 private:
  bool wasStarted = false;
};

// A drop-down whose captions are written as {"index":1794,"args":["A"],"extraValue":3}: a text of the table and a value
// that goes with it.
struct DropdownEx : DropDown {
  void Created() override;
  const nlohmann::json* GetExtraValue(int option) const;
  const nlohmann::json* GetSelectedExtraValue() const;
  void Select(int option, bool tell);
  void Select_byExtraValue(const nlohmann::json& value, bool tell);

 private:
  std::vector<std::shared_ptr<nlohmann::json>> extra;  // none for an option without one
};

struct ToggleEx : Toggle {
  std::vector<Ref<Object>> go_On, go_Off;  // shown while it is on, or off

  void Created() override;
  void Init() { ToggleImmediate(isDefaultOn); }
  void ToggleImmediate(bool on);
  void SetActive_OnOffGroup(bool on);

 private:
  bool isDefaultOn = false;
};

struct ToggleGroupEx : Component {
  std::vector<Ref<Toggle>> toggles;

  void InitAllToggles();
  Ref<Toggle> GetToggle(int place) const;
  Ref<Toggle> GetToggle(std::string_view name) const;
  void SetToggle(Ref<Toggle> toggle, bool on, bool quietly);
};
