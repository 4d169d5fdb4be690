#include "game/channels/place_row.h"

#include "game/data/language.h"

COMPONENT(PlaceRow, Component, user_count, OffObj, bgs)

void PlaceRow::ShowCrowd(Crowd crowd, Label& state) {
  const bool full = crowd.users >= crowd.most, quiet = crowd.users < crowd.normal, normal = crowd.users < crowd.busy;
  user_count->SetText(fmt::format("{} / {}", crowd.users, crowd.most));
  state.SetText(GetText(quiet ? 1929 : normal ? 1896 : 1897));
  state.SetColour(quiet    ? Colour(0, .7254902f, 0)
                  : normal ? Colour(.7137255f, .7254902f, 0)
                           : Colour(.7254902f, .24705882f, 0));
  Show(OffObj, full);
  object().Get<Button>()->SetInteractable(!full);
}
void PlaceRow::Mark(bool chosen) {
  Show(bgs[0], !chosen);
  Show(bgs[1], chosen);
}
