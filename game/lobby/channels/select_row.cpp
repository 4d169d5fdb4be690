#include "game/lobby/channels/select_row.h"

#include "game/common/data/language.h"
#include "game/lobby/channels/texts.h"

COMPONENT(SelectRow, Component, user_count, OffObj, bgs)

void SelectRow::ShowUserCount(UserCount count, Label& state) {
  const bool full = count.users >= count.max, quiet = count.users < count.normal, normal = count.users < count.busy;
  user_count->SetText(fmt::format("{} / {}", count.users, count.max));
  state.SetText(GetText(quiet ? Texts::quiet : normal ? Texts::normal : Texts::busy));
  state.SetColour(quiet    ? Colour(0, .7254902f, 0)
                  : normal ? Colour(.7137255f, .7254902f, 0)
                           : Colour(.7254902f, .24705882f, 0));
  Show(OffObj, full);
  object().Get<Button>()->SetInteractable(!full);
}
void SelectRow::Mark(bool chosen) {
  Show(bgs[0], !chosen);
  Show(bgs[1], chosen);
}
