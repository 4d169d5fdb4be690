#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// What is new, one picture at a time, with a dot for each. It slides on by itself every three seconds.
struct Lobby_EventList : Component {
  Ref<Object> mask_ImagePosition, grid_ButtonPosition;  // hold the banners and their dots
  Ref<Object> seasonNotice;                             // today's reward waits
  float widthSize = 640, movingSpeed = 900;             // from one banner to the next; how far in a second

  void Started() override { Place(); }
  void Frame() override;
  void GoEventImage(int num);
  void OnClick_Event();  // opens the event's page in the browser
  void OnClick_Season();
  void OnClick_Pass();
  void OnClick_Offers();

 private:
  int Count() const { return int(mask_ImagePosition->Children().size()); }
  void Place();
  float at = 0, idle = 0;  // at: the shown banner, and parts of the way to the next
  int goal = 0;
  bool jumps = false;
};
