/*
 * Places forty crowded labels one after another and checks that each is lifted clear of all those
 * before it.
 */
#include "engine/ui/label_placer.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Apart, LabelsDoNotOverlap) {
  struct Box {
    glm::vec2 centre, size;
  };
  std::vector<Box> boxes;
  LabelPlacer apart;
  // The second round expects the same result, so Begin must forget the labels of the first.
  for (int round = 0; round < 2; ++round) {
    apart.Begin();
    boxes.clear();
    for (int i = 0; i < 40; ++i) {
      const glm::vec2 size(40 + 13 * (i % 5), 20 + 4 * (i % 3));
      glm::vec2 at(37 * (i % 7), 11 * (i % 4));
      const float lift = apart.Lift(at, size);
      EXPECT_GE(lift, 0);
      at.y += lift;
      for (const Box& other : boxes) {
        // A positive gap on either axis separates two boxes.
        const glm::vec2 between = glm::abs(other.centre - at) - (other.size + size) / 2.f;
        EXPECT_GT(std::max(between.x, between.y), -.1f);
      }
      boxes.push_back({at, size});
    }
  }
  EXPECT_EQ(boxes.front().centre, glm::vec2(0)) << "the first stays where it is";
}
