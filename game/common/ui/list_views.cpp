#include "game/common/ui/list_views.h"

#include <algorithm>
#include <numeric>

COMPONENT(recycleCcrollItem, Component)
COMPONENT(recycleScrollView, Component, UseScrollerView, SellSize, Spzcing, StartPosition, FixedColumnCount, Item,
          UpdateToDo)
COMPONENT(ArrayIrregularObjectInScrolle, Component, startPosition, spacing)

// ---- recycled rows

void recycleScrollView::FirstSet(int entries) {
  order.resize(size_t(entries));
  std::iota(order.begin(), order.end(), 0);
  movedCount = 0;
  const int columns = std::max(1, FixedColumnCount);
  Object& content = *UseScrollerView->content;
  content.SetSize({content.Size().x, float((entries + columns - 1) / columns) * RowHeight()});
  while (rows.size() < size_t(UseScrollerView->object().Size().y / RowHeight()) + 2) {
    Row& row = rows.emplace_back();
    for (int column = 0; column < columns; ++column) {
      row.cells.push_back(&Item.Make(&content)->object());
      row.cells.back()->SetSize(SellSize);
    }
  }
  const int first = FirstVisibleRow();
  for (int i = 0; i < int(rows.size()); ++i) PlaceRow(rows[size_t(i)], first + i);
}
int recycleScrollView::FirstVisibleRow() const {
  return int(std::clamp(1 - UseScrollerView->NormalizedPosition().y, 0.f, 1.f) * UseScrollerView->Hidden().y /
             RowHeight());
}
void recycleScrollView::PlaceRow(Row& row, int at) {
  row.at = at;
  for (size_t c = 0; c < row.cells.size(); ++c)
    row.cells[c]->SetAnchoredPosition(PlaceOf(at * int(row.cells.size()) + int(c)));
  Fill(row);
}
glm::vec2 recycleScrollView::PlaceOf(int index) const {
  const int columns = std::max(1, FixedColumnCount);
  return {StartPosition.x + float(index % columns) * (SellSize.x + Spzcing.x),
          UseScrollerView->content->Size().y / 2 + StartPosition.y - float(index / columns) * RowHeight()};
}
void recycleScrollView::Fill(Row& row) {
  for (size_t c = 0; c < row.cells.size(); ++c) {
    const int index = row.at * int(row.cells.size()) + int(c);
    const bool exists = index < int(order.size());
    row.cells[c]->SetActive(exists);
    if (exists) GetItemInfo(*row.cells[c], index);
  }
}
void recycleScrollView::GetItemInfo(Object& cell, int index) {
  if (auto item = cell.Get<recycleCcrollItem>()) item->MyInfoNum = order[size_t(index)];
}

// A fling can move the list by many rows at once, so this goes on until the view is full again.
void recycleScrollView::UpdateToDo() {
  if (!rows.empty()) {
    const int first = FirstVisibleRow();
    while (rows.front().at < first) {
      std::rotate(rows.begin(), rows.begin() + 1, rows.end());
      PlaceRow(rows.back(), rows[rows.size() - 2].at + 1);
    }
    while (rows.front().at > first) {
      std::rotate(rows.begin(), rows.end() - 1, rows.end());
      PlaceRow(rows.front(), rows[1].at - 1);
    }
  }
  UpdateTodoSomething();
}

void recycleScrollView::MoveFirstNum(int index) {
  if (index <= 0 || index < movedCount || index >= int(order.size())) return;
  std::rotate(order.begin() + movedCount, order.begin() + index, order.begin() + index + 1);
  ++movedCount;
}
void recycleScrollView::ChangeEachAther(int a, int b) {
  std::swap(order.at(size_t(a)), order.at(size_t(b)));
  ResetShowItem();
}
void recycleScrollView::ResetShowItem() {
  for (Row& row : rows) Fill(row);
}

// ---- rows of different heights

void ArrayIrregularObjectInScrolle::GetListorArray(std::vector<Ref<Object>> objects, Ref<Object> content) {
  list = std::move(objects);
  contents = content;
  Run(Arrange());
}
Routine ArrayIrregularObjectInScrolle::Arrange() {
  co_await Frames(2);  // by then the rows are sized to their texts
  float height = 0;
  for (auto& row : list) height += row->Size().y + spacing.y;
  contents->SetSize({contents->Size().x, height});
  glm::vec3 at = startPosition;
  for (auto& row : list) {
    const glm::vec2 size = row->Size();
    row->SetLocalScale(glm::vec3(1));
    row->SetLocalPosition(at + glm::vec3(size.x / 2, -size.y / 2, 0));
    at = {0, at.y - size.y - spacing.y, 0};
  }
}
void ArrayIrregularObjectInScrolle::removeItems() {
  for (auto& row : list) World::Destroy(row.get());
  list.clear();
}
