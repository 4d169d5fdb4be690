#pragma once
#include "control.h"

namespace engine {
struct ScrollView;

// Shows and changes the position of a ScrollView. Hidden while all the content fits.
struct ScrollBar : Control {
  OptionalRef<Object> handle;

  float Value() const;  // 1 = at the top
  void Set(float to);

  bool Answers(Act act) const override { return Control::Answers(act) || act == Act::Drag; }
  void Pointer(Act act, const EventArguments& touched) override;

 private:
  friend struct ScrollView;
  void Follow(ScrollView& of, float visible);
  Ref<ScrollView> view;
  float shown = 1;
};

// Scrolls its content by dragging, by the wheel or by its bar, and clips it.
struct ScrollView : Widget, Events, PointerTarget {
  Ref<Object> content;
  bool horizontal = false, vertical = true, inertia = true, elastic = true;
  OptionalRef<ScrollBar> bar;
  Action change, dragEnd;

  glm::vec2 NormalizedPosition() const;  // 1 = at the top or right end
  void SetNormalizedPosition(glm::vec2 to);
  glm::vec2 Hidden() const;  // how much larger the content is than the view
  bool IsCoasting() const;   // still moves visibly after a drag

  void LateFrame() override;
  void Disabled() override;
  bool Clips() const override { return true; }
  bool BlocksPointer() const override { return true; }
  Action* EventNamed(std::string_view name) override {
    return name == "change" ? &change : name == "dragEnd" ? &dragEnd : nullptr;
  }
  bool Answers(Act act) const override { return act >= Act::DragBegin; }
  void Pointer(Act act, const EventArguments& touched) override;

 private:
  glm::vec2 Overshoot(glm::vec2 moved = {0, 0}) const;  // how far the content would be past its limits
  void Move(glm::vec2 by);
  void ReturnToLimits(float time);
  void Coast(float time);  // moves on after a drag, ever slower
  glm::vec2 Axes() const { return {horizontal, vertical}; }

  bool dragging = false;
  glm::vec2 grip{0}, start{0};  // when the drag began: the finger in the view, and the position of the content
  glm::vec2 speed{0};           // units per second
  glm::vec2 last{0}, hiddenBefore{-1};
  bool seen = false;
};

}  // namespace engine
