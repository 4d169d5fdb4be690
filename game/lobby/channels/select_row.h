#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// A server or a channel in the list of them.
struct SelectRow : Component {
  Ref<Label> user_count;
  Ref<Object> OffObj;  // covers a full one
  Ref<Object> bgs[2];  // chosen or not

  void Mark(bool chosen);

 protected:
  struct Crowd {
    int users, normal, busy, most;  // how many are there, and from how many on it is called so
  };
  void ShowCrowd(Crowd crowd, Label& state);
};
