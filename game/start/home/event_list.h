#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Banners with news, one at a time, with a dot for each. They advance every three seconds, and can be swiped.
struct Lobby_EventList : Component, PointerTarget {
  Ref<Object> mask_ImagePosition, grid_ButtonPosition;  // parents of the banners and their dots
  Ref<Object> seasonNotice;                             // shown if today's reward can be collected
  float widthSize = 640, movingSpeed = 900;             // distance between two banners; units per second

  void Started() override { Place(); }
  void Frame() override;
  void Disabled() override { StopUpdateVariable(false); }  // the end of a drag is no longer reported
  bool Answers(Act act) const override { return act >= Act::DragBegin && act <= Act::DragEnd; }
  void Pointer(Act act, const EventArguments& touched) override;
  void GoEventImage(int num);
  void StopUpdateVariable(bool check);  // true = pauses the banners
  void OnClick_Event();                 // opens the event's page in the browser
  void OnClick_Season();
  void OnClick_Pass();
  void OnClick_Offers();

 private:
  int Count() const { return int(mask_ImagePosition->Children().size()); }
  void Place();
  float at = 0, idle = 0;  // at: index of the current banner, with a fraction while it moves
  int target = 0;
  bool isFast = false, isPaused = false;
  float dragStart = 0, atDragStart = 0;  // finger position and `at` when the drag began
};
