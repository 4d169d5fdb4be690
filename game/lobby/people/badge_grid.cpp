#include "game/lobby/people/badge_grid.h"

#include "engine/text/formatting.h"
#include "game/lobby/people/emble_ui.h"

COMPONENT(Item_Emblem, recycleCcrollItem, Lock, Choose, MainImage, TuchEmblem)
COMPONENT(Emblem_RecycleScrollView, recycleScrollView, contents)
COMPONENT(Title_RecycleScrollView, Emblem_RecycleScrollView)

using enum EmblemType;

void Item_Emblem::Init(const Badges& badges, int id) {
  type = badges.type;
  itemCode = id;
  const Asset<Picture> picture = badges.Image(id);
  object().SetActive(bool(picture));
  MainImage->SetSprite(picture);
  Show(Lock, !badges.Has(id));
  Show(Choose, badges.Chosen() == id);
}
void Item_Emblem::TuchEmblem() {
  const auto screen = object().GetInAncestors<EmbleUI>();
  const bool isHas = Badges(type).Has(itemCode);
  type == Emblem ? screen->TouchEmblem(itemCode, isHas) : screen->TouchTitle(itemCode, isHas);
}

int Emblem_RecycleScrollView::IdAt(int index) const {
  return CSVManager::Instance().GetIntItem(badges.table, ItemArrayNumList()[size_t(index)], "ID");
}
void Emblem_RecycleScrollView::Build() {
  const CsvTable* table = CSVManager::Instance().Table(badges.table);
  FirstSet(table ? int(table->Entries().size()) : 0);
  contents->SetSize(UseScrollerView->content->Size());
}
void Emblem_RecycleScrollView::OwnedFirst() {
  for (int i = sibling(); i < int(ItemArrayNumList().size()); ++i)
    if (badges.Has(IdAt(i))) MoveFirstNum(i);
}
void Emblem_RecycleScrollView::GetItemInfo(Object& cell, int index) {
  recycleScrollView::GetItemInfo(cell, index);
  cell.Get<Item_Emblem>()->Init(badges, IdAt(index));
}
void Emblem_RecycleScrollView::UpdateTodoSomething() {
  contents->SetAnchoredPosition(UseScrollerView->content->AnchoredPosition());
}

std::optional<int> Emblem_RecycleScrollView::IndexOfChosen() const {
  for (int i = 0; i < int(ItemArrayNumList().size()); ++i)
    if (IdAt(i) == badges.Chosen()) return i;
  return {};
}
void Emblem_RecycleScrollView::ScrollToChosen() {
  const float contentHeight = UseScrollerView->content->Size().y, visibleHeight = UseScrollerView->object().Size().y;
  if (contentHeight <= visibleHeight) return;
  const float down = contentHeight / 2 - PlaceOf(IndexOfChosen().value_or(0)).y;
  UseScrollerView->SetNormalizedPosition(
      {0, 1 - std::clamp((down - visibleHeight / 2) / (contentHeight - visibleHeight), 0.f, 1.f)});
  UpdateToDo();  // opening the list sends no scroll event
}

static std::string RemoveWord(std::string name, std::string_view word) {
  for (size_t at; (at = name.find(word)) != name.npos;) name.erase(at, word.size());
  return name;
}
// Shows the name below the chosen one and within the edges; hides it if none is chosen.
void Emblem_RecycleScrollView::ShowName(changeTextBox& box, float width) {
  const std::optional<int> index = IndexOfChosen();
  Show(&box, bool(index));
  if (!index) return;
  box.my_Text->SetText(RemoveWord(UpperCase(badges.Name(badges.Chosen())), badges.type == Emblem ? "EMBLEM" : "TITLE"));
  box.ChangeSize();
  const float maxOffset = std::max(0.f, (width - box.object().Size().x) / 2);
  const glm::vec2 place = PlaceOf(*index);
  box.object().SetAnchoredPosition({std::clamp(place.x, -maxOffset, maxOffset), place.y - SellSize.y / 2});
}
