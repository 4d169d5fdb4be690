#include "game/common/ui/option_widgets.h"

#include "engine/text/formatting.h"
#include "game/common/ui/ui_base.h"

COMPONENT(OptionButtons, Component, ButtonOn, choose, EnableTodo, TouchButton)
COMPONENT(OptionDropDown, Component, Items, drop, ChangeValueToDo)
COMPONENT(OptionSliderBar, Component, slider, sliderText, UseSliderInterval, Max, ButtonValue, sliderButtonClick,
          OnValueChang)

void OptionButtons::Enabled() {
  if (EnableTodo) TouchButton(choose);
}
void OptionButtons::TouchButton(int which) {
  ShowOnly(ButtonOn, which);
  choose = which;
  if (GetValueTodo) GetValueTodo(which);
}

void OptionDropDown::Created() {
  auto all = drop->options;
  all.insert(all.end(), Items.begin(), Items.end());
  drop->SetOptions(std::move(all));
}
void OptionDropDown::GetValue(int to) {
  choose = to;
  drop->SetQuietly(to);
  if (GetValueTodo) GetValueTodo(to);
}

// ---- sliders

float OptionSliderBar::processValue(float value) const {
  return Max > 0 ? float(int(value * Max + .1f) / 5 * 5) / Max : value;
}
void OptionSliderBar::Setslider(float to) {
  slider->SetQuietly(to);
  OnValueChang();
}
void OptionSliderBar::sliderButtonClick(bool more) { Setslider(slider->value + (more ? ButtonValue : -ButtonValue)); }
void OptionSliderBar::OnValueChang() {
  if (UseSliderInterval) slider->SetQuietly(processValue(slider->value));
  sliderText->SetText(FormatNumber(slider->value * Max, "0"));
  if (valueChangDo) valueChangDo(slider->value);
}
