#include "game/ground/ui/kept_options.h"

#include "game/ground/ui/option_widgets.h"
#include "messages/find.h"

namespace {

// Calls f with each widget of this type and the setting of the same name.
template <class Widget, class Setting>
void EachKept(const Object& in, const std::function<void(Widget&, Setting&)>& f) {
  in.Each<Widget>([&](Widget& one) { f(one, dynamic_cast<Setting&>(Option::Of(one.object().name))); });
}
constexpr auto EachChoice = EachKept<OptionButtons, Choice>;
constexpr auto EachSlide = EachKept<OptionSliderBar, Fraction>;

template <class Setting>
auto Keep(Setting& kept, const KeptOptions::Felt& felt) {
  return [&kept, felt](auto to) {
    const bool isNew = decltype(to)(kept) != to;
    kept = to;
    felt(kept, isNew);
  };
}

}  // namespace

void KeptOptions::Connect(const Object& screen, const Felt& felt) {
  EachChoice(screen, [&](OptionButtons& buttons, Choice& kept) { buttons.GetValueTodo = Keep(kept, felt); });
  EachSlide(screen, [&](OptionSliderBar& slide, Fraction& kept) { slide.valueChangDo = Keep(kept, felt); });
}
void KeptOptions::Show(const Object& screen) {
  EachChoice(screen, [](OptionButtons& buttons, Choice& kept) {
    const bool isThere = kept >= 0 && kept < int(buttons.ButtonOn.size());
    buttons.TouchButton(isThere ? int(kept) : int(kept.First()));
  });
  EachSlide(screen, [](OptionSliderBar& slide, Fraction& kept) { slide.Setslider(kept); });
}
void KeptOptions::Reset(const Object& part, std::span<const Option* const> except) {
  EachChoice(part, [&](OptionButtons& buttons, Choice& kept) {
    if (!Contains(except, &kept)) buttons.TouchButton(int(kept.First()));
  });
  EachSlide(part, [&](OptionSliderBar& slide, Fraction& kept) {
    if (!Contains(except, &kept)) slide.Setslider(float(kept.First()));
  });
}
