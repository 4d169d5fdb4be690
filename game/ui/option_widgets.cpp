#include "game/ui/option_widgets.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/text/words.h"
#include "game/data/language.h"
#include "game/data/text_formats.h"
#include "game/ui/ui_base.h"

COMPONENT(OptionButtons, Component, ButtonOn, choose, EnableTodo, TouchButton)
COMPONENT(OptionDropDown, Component, Items, drop, ChangeValueToDo)
COMPONENT(OptionSliderBar, Component, slider, sliderText, UseSliderInterval, Max, ButtonValue, sliderButtonClick,
          OnValueChang)
COMPONENT(DropdownOptionSetting, Component, targetDropdown, languageNum, addText, offCheck)
COMPONENT(DropdownEx, DropDown)
COMPONENT(ToggleEx, Toggle, go_On, go_Off)
COMPONENT(ToggleGroupEx, ToggleGroup)
[[maybe_unused]] static const bool pictures =
    (Template::Together("DropdownEx", "Image"), Template::Together("ToggleEx", "Image"), true);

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

// ---- drop-downs with texts of the table

void DropdownOptionSetting::Created() {
  if (!targetDropdown) targetDropdown = object().Get<DropDown>().get();
  TLanguageManager::changed.Add(this, [this] { StartSetting(); });
}
std::string DropdownOptionSetting::GetValueText(int option) const {
  const size_t i = size_t(option);
  if (i >= languageNum.size() || (!addText.empty() && i >= addText.size())) return "";
  return (addText.empty() ? "" : addText[i] + " ") + GetText(languageNum[i]);
}
void DropdownOptionSetting::StartSetting() {
  std::vector<std::string> captions(std::max(targetDropdown->options.size(), languageNum.size()));
  for (size_t i = 0; i < captions.size(); ++i) captions[i] = GetValueText(int(i));
  targetDropdown->SetOptions(std::move(captions));
  if (std::exchange(offCheck, false)) targetDropdown->Enable(false);
}

void DropdownEx::Created() {
  written = options;
  Read();
  DropDown::Created();
  TLanguageManager::changed.Add(this, [this] { Read(); });
}
void DropdownEx::Read() {
  std::vector<std::string> captions;
  extra.clear();
  for (const std::string& text : written) {
    const auto option = nlohmann::json::parse(text, nullptr, false);
    if (!option.is_object()) break;  // those before it stay
    std::vector<std::string> args;
    for (const auto& arg : option.value("args", nlohmann::json::array()))
      args.push_back(arg.is_string() ? arg.get<std::string>() : arg.dump());
    const std::string said = FormatText(GetText(option.value("index", 0)), args);
    captions.push_back(args.empty() ? said : args[0] + " " + said);
    extra.push_back(option.contains("extraValue") ? std::optional(option.value("extraValue", 0)) : std::nullopt);
  }
  SetOptions(std::move(captions));
}
std::optional<int> DropdownEx::GetExtraValue(int option) const {
  return size_t(option) < extra.size() ? extra[size_t(option)] : std::nullopt;
}
void DropdownEx::Select_byExtraValue(int wanted, bool bNotify) {
  const auto found = std::find(extra.begin(), extra.end(), wanted);
  if (found != extra.end()) Select(int(found - extra.begin()), bNotify);
}

// ---- toggles

void ToggleEx::Created() {
  isDefaultOn = isOn;
  Toggle::Created();
}
void ToggleEx::ShowState() {
  Toggle::ShowState();
  for (auto& o : go_On) Show(o, isOn);
  for (auto& o : go_Off) Show(o, !isOn);
}

void ToggleGroupEx::InitAllToggles() {
  for (auto& t : Toggles())
    if (auto* ex = dynamic_cast<ToggleEx*>(t.get())) ex->Init();
}
Ref<Toggle> ToggleGroupEx::GetToggle(int index) const {
  const auto all = Toggles();
  return size_t(index) < all.size() ? all[size_t(index)] : nullptr;
}
Ref<Toggle> ToggleGroupEx::GetToggle(std::string_view name) const {
  for (auto& t : Toggles())
    if (t->object().name == name) return t;
  return nullptr;
}
