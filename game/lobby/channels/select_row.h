#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// A row in the list of servers or channels.
struct SelectRow : Component {
  Ref<Label> user_count;
  Ref<Object> OffObj;  // covers a full one
  Ref<Object> bgs[2];  // not selected, selected

  void Mark(bool chosen);

 protected:
  struct UserCount {
    int users, normal, busy, max;  // number of users, and the thresholds for normal, busy and full
  };
  void ShowUserCount(UserCount count, Label& state);
};
