// What happened where on a map.
#pragma once
#include "servers/match/ways.h"

class Plan {
 public:
  explicit Plan(const servers::Ways& ways) : stood(size_t(ways.Count())), died(stood), shot(stood), ways(ways) {}

  struct Figures {
    int heap = 0,
        empty = 0;  // percent: of all deaths, those within three metres of the worst place; of all places, those where
                    // nobody came
    glm::vec3 heapAt{0};
  };
  Figures Tell() const;
  void Draw(const std::string& file) const;  // side by side: where people stood, died and shot from

  std::vector<int> stood, died, shot;  // by places of the ways

 private:
  const servers::Ways& ways;
};
