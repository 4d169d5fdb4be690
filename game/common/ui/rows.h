#pragma once
#include "game/engine.h"

// The rows of a list: one per entry, in the same order. Rows are created when needed and reused; surplus ones are
// hidden.
//
//   rows.Fill(joinContent, itemObj, clans);  // each row's Init gets its entry
//   rows.Fill(contentTrans, inviteObject, users, [](InviteOBJ& row, const XQ_CHANNELUSER& user) { ... });
//   for (auto& row : rows) row->Mark(row->user == chosen);
template <class Row>
class Rows {
 public:
  template <class Entries, class F>
  void Fill(Object* in, const Prototype<Row>& row, const Entries& entries, F fill) {
    count = 0;
    for (const auto& entry : entries) {
      if (count == all.size()) all.push_back(row.Make(in));
      Row& next = *all[count++];
      next.object().SetLast();
      Show(&next);
      fill(next, entry);
    }
    for (size_t i = count; i < all.size(); ++i) Hide(all[i]);
  }
  template <class Entries>
  void Fill(Object* in, const Prototype<Row>& row, const Entries& entries) {
    Fill(in, row, entries, [](Row& next, const auto& entry) { next.Init(entry); });
  }
  const Ref<Row>* begin() const { return all.data(); }
  const Ref<Row>* end() const { return all.data() + count; }

 private:
  std::vector<Ref<Row>> all;
  size_t count = 0;  // visible rows
};
