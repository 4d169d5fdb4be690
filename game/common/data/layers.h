#pragma once
#include <initializer_list>

#include "engine/core/enum.h"

// Object layers for cameras, raycasts and collisions. Edge stops characters and thrown objects, but neither shots nor
// the line of sight. A flashbang's light also passes through Mine, CharacterController and FirstPerson.
ENUM(Layer, int, Default = 0, UI = 5, Ground = 8, Wood = 9, Mine = 10, CharacterController = 11, Metal = 12, Stone = 13,
     Glass = 14, Sea = 15, Ladder = 16, Interaction = 17, AutoAim = 18, HitBox = 19, FirstPerson = 23, Edge = 24)

constexpr uint32_t MaskOf(std::initializer_list<Layer> layers) {
  uint32_t mask = 0;
  for (Layer l : layers) mask |= 1u << int(l);
  return mask;
}
