#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// What is new, one picture at a time, with a dot for each. It slides on by itself every three seconds, or under a
// finger.
struct Lobby_EventList : Component, PointerTarget {
  Ref<Object> mask_ImagePosition, grid_ButtonPosition;  // hold the banners and their dots
  Ref<Object> seasonNotice;                             // today's reward waits
  float widthSize = 640, movingSpeed = 900;             // from one banner to the next; how far in a second

  void Started() override { Place(); }
  void Frame() override;
  void Disabled() override { held = false; }  // nobody tells it then that the finger was lifted
  bool Answers(Act act) const override { return act >= Act::DragBegin && act <= Act::DragEnd; }
  void Pointer(Act act, const Touched& touched) override;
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
  bool jumps = false, held = false;
  float grip = 0, atGrip = 0;  // where the finger took hold, and what was shown then
};
