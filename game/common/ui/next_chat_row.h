#pragma once
#include "game/engine.h"

// Returns a row at the end of a chat. Reuses the oldest one if it is hidden or the chat is full.
template <class Row>
Ref<Row> NextChatRow(Object& list, const Prototype<Row>& row) {
  constexpr size_t maxRows = 200;
  const Ref<Object> oldest = list.Child(0);
  if (!oldest || (oldest->IsActive() && list.Children().size() < maxRows)) return row.Make(&list);
  oldest->SetLast();
  oldest->SetActive(true);
  return oldest->Get<Row>();
}
