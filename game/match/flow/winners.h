#pragma once
#include "game/match/characters/character.h"

// Up to three players with their guns, shown by the picture "Images/UI/winners".
struct Winners : Component {
  Ref<Object> row, glory;
  std::array<Ref<Object>, 3> places;

  static Ref<Winners> Make(const std::vector<Ref<Character>>& ranked, bool isDrawn);  // each in a different pose
  void Stand(glm::vec2 at, float spacing);          // offset of the row in screen units; factor on the spacing
  static float SideOf(size_t place, size_t count);  // horizontal offset on the screen, in the same units

 private:
  size_t count = 0;
};
