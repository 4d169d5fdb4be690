#pragma once
#include "game/match/bodies/character.h"

// Up to three players, whole and with their guns, in the picture "Images/UI/winners".
struct Winners : Component {
  Ref<Object> row, glory;
  std::array<Ref<Object>, 3> places;

  static Ref<Winners> Make(const std::vector<Ref<Character>>& ranked, bool isDrawn);  // each in a pose of his own
  void Stand(glm::vec2 at, float apart);            // the middle of the row, in units of the screen from where it began
  static float SideOf(size_t place, size_t count);  // on the screen, in the same units

 private:
  size_t count = 0;
};
