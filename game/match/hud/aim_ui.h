#pragma once
#include "engine/ui/widgets.h"
#include "game/match/characters/character.h"

// The crosshair: opens with the spread, turns red over an enemy and shows their name, and marks hits.
struct AimUI : Component {
  enum Mark { Body, Head, Kill, MarkCount };

  Ref<Image> AimTop, AimBottom, AimLeft, AimRight, AimCenter;
  std::vector<Ref<Object>> AimSniper;  // shown over an enemy
  Ref<Object> AutoAimObj, BaseTransform;
  std::array<Ref<Object>, 4> AutoAimTrs;
  std::array<Ref<Object>, MarkCount> marks;

  void AimColorChange(Colour colour);
  void SniperZoom(bool on);
  void turnOffAim(bool shown);
  void ShowHit(Mark mark);

  void Started() override;
  void Frame() override;

 private:
  struct Bar {
    Ref<Image> image;
    glm::vec2 restPosition, openDirection;
  };
  void ShowEnemy(Character* enemy);
  void Open(float spread);
  void PlaceBars();
  void PlaceBrackets(float distance);
  Routine CloseBrackets();
  Routine Fade(Mark mark);

  std::array<Bar, 4> bars;
  float shownSpread = 0;
  Ref<Character> enemy;
  RoutineHandle closing, fading;
};
