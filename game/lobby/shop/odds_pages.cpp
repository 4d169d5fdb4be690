#include "game/lobby/shop/odds_pages.h"

#include <fmt/format.h>

#include "game/common/data/text_formats.h"
#include "game/lobby/shop/capsule_names.h"

COMPONENT(OddsRow, Component, name, chance)
COMPONENT(OddsList, Component, title, picture, content, row)
COMPONENT(DrawProbabilityUI, UIBase, lists)

std::string ChanceText(int count, int64_t ofAll) {
  return fmt::format("{:.1f} %", ofAll > 0 ? 100. * count / ofAll : 0.);
}

void OddsList::Show(const std::vector<Odds>& odds, int64_t ofAll) {
  rows.Fill(content, row, odds, [=](OddsRow& one, const Odds& prize) {
    one.name->SetText(GroupDigits(prize.name));
    one.chance->SetText(ChanceText(prize.count, ofAll));
  });
}

void DrawProbabilityUI::OnOpen(const std::vector<CAPSULE_INFO>& machines) {
  for (size_t i = 0; i < lists.size(); ++i) {
    engine::Show(lists[i], i < machines.size());
    if (i >= machines.size()) continue;
    const std::string name = MachineName(machines[i].capsule_id);
    lists[i]->title->SetText(name);
    ShowPicture(*lists[i]->picture, GetShopImage("Capsule", name, false));
    std::vector<Odds> odds;
    for (const SUB_CAPSULE_INFO& prize : machines[i].sub_capsule_info)
      odds.push_back({Prize::Of(prize).name + (prize.day ? fmt::format(" / {}D", prize.day) : ""), prize.count});
    lists[i]->Show(odds, CapsulesIn(machines[i]));
  }
}
