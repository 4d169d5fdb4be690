#include "game/events/supply_box_page.h"

#include "game/events/event_page_ui.h"

COMPONENT(SupplyBoxPage, Component)

void SupplyBoxPage::Enter() { object().GetAbove<Lobby_EventPageUI>()->PageSetting(Lobby_EventPageUI::SupplyBox); }
void SupplyBoxPage::Leave() {}
