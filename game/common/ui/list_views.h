#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// A cell of a recycled list; knows which entry it shows.
struct recycleCcrollItem : Component {
  int MyInfoNum = -1;
};

// A long list shown with a few rows of cells, which are reused while the player scrolls.
struct recycleScrollView : Component {
  Ref<ScrollView> UseScrollerView;
  // StartPosition: centre of the first cell, relative to the middle of the content's upper edge.
  glm::vec2 SellSize{100}, Spzcing{0}, StartPosition{0};
  int FixedColumnCount = 1;
  Prototype<Component> Item;

  void FirstSet(int entries);  // sizes the content for that many entries and fills the visible cells
  void UpdateToDo();           // call this on every change of the scroll position
  virtual void GetItemInfo(Object& cell, int index);  // fills a cell with the entry at this position in the order
  virtual void UpdateTodoSomething() {}

  // Moves an entry to the front of the order, behind those moved before.
  void MoveFirstNum(int index);
  void ChangeEachAther(int a, int b);  // swaps two entries
  void ResetShowItem();
  const std::vector<int>& ItemArrayNumList() const { return order; }
  int sibling() const { return movedCount; }  // number of entries moved to the front
  glm::vec2 PlaceOf(int index) const;         // centre of an entry's cell, relative to the content's centre

 private:
  struct Row {
    std::vector<Ref<Object>> cells;
    int at = 0;  // row number in the list
  };
  void PlaceRow(Row& row, int at);
  void Fill(Row& row);
  int FirstVisibleRow() const;
  float RowHeight() const { return std::max(1.f, SellSize.y + Spzcing.y); }
  std::vector<int> order;
  std::vector<Row> rows;  // from top to bottom
  int movedCount = 0;
};

// Stacks rows of different heights.
struct ArrayIrregularObjectInScrolle : Component {
  glm::vec3 startPosition{0};
  glm::vec2 spacing{0};

  void GetListorArray(std::vector<Ref<Object>> objects, Ref<Object> content);
  void removeItems();

 private:
  Routine Arrange();
  std::vector<Ref<Object>> list;
  Ref<Object> contents;
};
