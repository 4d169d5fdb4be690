#pragma once
#include <algorithm>
#include <functional>

// The first record whose field has that value, or null.
//
//   const XQ_ITEM* item = FindBy(items, &XQ_ITEM::iasn, serial);
template <class List, class Field, class Value>
auto FindBy(List& list, Field field, const Value& value) -> decltype(&*list.begin()) {
  for (auto& one : list)
    if (std::invoke(field, one) == value) return &one;
  return nullptr;
}

template <class List, class Value>
bool Contains(const List& list, const Value& value) {
  return std::find(std::begin(list), std::end(list), value) != std::end(list);
}
