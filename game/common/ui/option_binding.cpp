#include "game/common/ui/option_binding.h"

#include "game/common/ui/option_widgets.h"
#include "messages/find.h"

namespace {

// Calls f with each widget of this type and the setting of the same name.
template <class Widget, class Setting>
void ForEachOption(const Object& in, const std::function<void(Widget&, Setting&)>& f) {
  in.Each<Widget>([&](Widget& widget) { f(widget, dynamic_cast<Setting&>(Option::Of(widget.object().name))); });
}
constexpr auto ForEachChoice = ForEachOption<OptionButtons, Choice>;
constexpr auto ForEachSlider = ForEachOption<OptionSliderBar, Fraction>;

template <class Setting>
auto SaveTo(Setting& option, const OptionBinding::OnChange& onChange) {
  return [&option, onChange](auto to) {
    const bool isNew = decltype(to)(option) != to;
    option = to;
    onChange(option, isNew);
  };
}

}  // namespace

void OptionBinding::Connect(const Object& screen, const OnChange& onChange) {
  ForEachChoice(screen,
                [&](OptionButtons& buttons, Choice& option) { buttons.GetValueTodo = SaveTo(option, onChange); });
  ForEachSlider(screen,
                [&](OptionSliderBar& slider, Fraction& option) { slider.valueChangDo = SaveTo(option, onChange); });
}
void OptionBinding::Show(const Object& screen) {
  ForEachChoice(screen, [](OptionButtons& buttons, Choice& option) {
    const bool isValid = option >= 0 && option < int(buttons.ButtonOn.size());
    buttons.TouchButton(isValid ? int(option) : int(option.Default()));
  });
  ForEachSlider(screen, [](OptionSliderBar& slider, Fraction& option) { slider.Setslider(option); });
}
void OptionBinding::Reset(const Object& part, std::span<const Option* const> except) {
  ForEachChoice(part, [&](OptionButtons& buttons, Choice& option) {
    if (!Contains(except, &option)) buttons.TouchButton(int(option.Default()));
  });
  ForEachSlider(part, [&](OptionSliderBar& slider, Fraction& option) {
    if (!Contains(except, &option)) slider.Setslider(float(option.Default()));
  });
}
