#pragma once
#include "game/engine.h"

// The next line at the end of a chat: one that is free, else the oldest once there are enough.
template <class Row>
Ref<Row> NextChatRow(Object& list, const Prototype<Row>& row) {
  constexpr size_t most = 200;
  const Ref<Object> oldest = list.Child(0);
  if (!oldest || (oldest->IsActive() && list.Children().size() < most)) return row.Make(&list);
  oldest->SetLast();
  oldest->SetActive(true);
  return oldest->Get<Row>();
}
