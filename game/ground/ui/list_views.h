#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// A cell of a long list; knows which entry it shows.
struct recycleCcrollItem : Component {
  int MyInfoNum = -1;
};

// A long table shown with a few rows of cells, which move round as the player scrolls.
struct recycleScrollView : Component {
  Ref<ScrollView> UseScrollerView;
  // The first cell's middle, from the middle of the content's upper edge.
  glm::vec2 SellSize{100}, Spzcing{0}, StartPosition{0};
  int FixedColumnCount = 1;
  Prototype<Component> Item;

  void FirstSet(int entries);                         // makes room for so many, and fills the cells that are seen
  void UpdateToDo();                                  // on every change of the scroll position
  virtual void GetItemInfo(Object& cell, int index);  // fills a cell for the entry at that place of the order
  virtual void UpdateTodoSomething() {}

  // The order of the entries: those moved first stay in front.
  void MoveFirstNum(int index);
  void ResetShowItem();
  const std::vector<int>& ItemArrayNumList() const { return order; }
  int sibling() const { return front; }  // how many were moved
  glm::vec2 PlaceOf(int index) const;    // of its cell's middle, from that of the content

 private:
  struct Row {
    std::vector<Ref<Object>> cells;
    int at = 0;  // its place in the grid
  };
  void Put(Row& row, int at);
  void Fill(Row& row);
  int FirstSeen() const;  // row
  float Pitch() const { return std::max(1.f, SellSize.y + Spzcing.y); }
  std::vector<int> order;
  std::vector<Row> rows;  // from the top down
  int front = 0;
};

// Rows of different heights, one below the other.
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
