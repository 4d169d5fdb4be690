// Counts where things happened on a map.
#pragma once
#include "servers/match/navigation_graph.h"

class Plan {
 public:
  explicit Plan(const servers::NavigationGraph& navigation)
      : stood(size_t(navigation.Count())), died(stood), shot(stood), navigation(navigation) {}

  struct Figures {
    int hotspot = 0;  // % of all deaths that happened within 3 m of the deadliest place
    glm::vec3 hotspotAt{0};
    int unvisited = 0;  // % of all waypoints that nobody came near
  };
  Figures ComputeFigures() const;
  void Draw(const std::string& file) const;  // an SVG with three maps: where players stood, died and shot from

  std::vector<int> stood, died, shot;  // by waypoint

 private:
  const servers::NavigationGraph& navigation;
};
