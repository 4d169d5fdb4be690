#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/animated_widgets.h"
#include "game/common/ui/list_views.h"
#include "game/lobby/people/badges.h"

struct Item_Emblem : recycleCcrollItem {
  Ref<Object> Lock, Choose;
  Ref<Image> MainImage;
  int itemCode = 0;

  void Init(const Badges& badges, int id);
  void TuchEmblem();

 private:
  EmblemType type = EmblemType::Emblem;
};

// All emblems, with the player's own first.
struct Emblem_RecycleScrollView : recycleScrollView {
  Ref<Object> contents;  // scrolls with the cells; contains the name of the chosen one

  explicit Emblem_RecycleScrollView(EmblemType type = EmblemType::Emblem) : badges(type) {}
  void Build();
  void OwnedFirst();
  void ShowName(changeTextBox& box, float width);
  void ScrollToChosen();
  void GetItemInfo(Object& cell, int index) override;
  void UpdateTodoSomething() override;

  const Badges badges;

 private:
  int IdAt(int index) const;
  std::optional<int> IndexOfChosen() const;
};
struct Title_RecycleScrollView : Emblem_RecycleScrollView {
  Title_RecycleScrollView() : Emblem_RecycleScrollView(EmblemType::Title) {}
};
