#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/rows.h"
#include "game/common/ui/ui_manager.h"
#include "messages/capsules.h"

struct Odds {
  std::string name;
  int count = 0;
};
std::string ChanceText(int count, int64_t ofAll);  // "12.5 %"

struct OddsRow : Component {
  Ref<Label> name, chance;
};
// Prizes and their chances.
struct OddsList : Component {
  OptionalRef<Label> title;
  OptionalRef<Image> picture;
  Ref<Object> content;
  Prototype<OddsRow> row;
  void Show(const std::vector<Odds>& odds, int64_t ofAll);

 private:
  Rows<OddsRow> rows;
};

// The odds of all capsule machines, based on the capsules that are left.
struct DrawProbabilityUI : UIBase {
  std::vector<Ref<OddsList>> lists;
  void OnOpen(const std::vector<CAPSULE_INFO>& machines);
};
