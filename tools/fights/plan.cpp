#include "plan.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <glm/geometric.hpp>
#include <numeric>

Plan::Figures Plan::ComputeFigures() const {
  auto sumAround = [&](const std::vector<int>& all, int place, float reach) {
    int sum = 0;
    for (int i = 0; i < navigation.Count(); ++i)
      if (all[size_t(i)] && glm::distance(navigation.At(i), navigation.At(place)) < reach) sum += all[size_t(i)];
    return sum;
  };
  Figures figures;
  int maxDeaths = 0, unvisited = 0;
  for (int i = 0; i < navigation.Count(); ++i) {
    if (const int deaths = sumAround(died, i, 3); deaths > maxDeaths)
      maxDeaths = deaths, figures.hotspotAt = navigation.At(i);
    unvisited += !sumAround(stood, i, 2);
  }
  figures.hotspot = maxDeaths * 100 / std::max(std::accumulate(died.begin(), died.end(), 0), 1);
  figures.unvisited = unvisited * 100 / std::max(navigation.Count(), 1);
  return figures;
}

void Plan::Draw(const std::string& file) const {
  glm::vec3 least(1e9f), most(-1e9f);
  std::vector<int> order(size_t(navigation.Count()));
  std::iota(order.begin(), order.end(), 0);
  for (int i : order) {
    least = glm::min(least, navigation.At(i));
    most = glm::max(most, navigation.At(i));
  }
  std::stable_sort(order.begin(), order.end(), [&](int a, int b) { return navigation.At(a).y < navigation.At(b).y; });
  const float width = most.x - least.x + 4, height = most.z - least.z + 8;

  std::ofstream out(file);
  out << fmt::format(
             "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"{0:.0f}\" height=\"{1:.0f}\" viewBox=\"0 0 {2} {3}\">\n",
             width * 30, height * 10, width * 3, height)
      << fmt::format("<rect width=\"{}\" height=\"{}\" fill=\"#0a0c12\"/>\n", width * 3, height);
  float left = 2 - least.x;
  for (auto [all, colour] : {std::pair(&stood, "#40c8ff"), {&died, "#ff4030"}, {&shot, "#ffd040"}}) {
    std::vector<int> sorted = *all;
    std::sort(sorted.begin(), sorted.end());
    const float full = float(std::max(sorted[sorted.size() * 99 / 100], 1));
    for (int i : order) {
      const glm::vec3 at = navigation.At(i);
      const int grey = 40 + int(70 * (at.y - least.y) / std::max(most.y - least.y, 1.f));
      const float x = at.x + left, y = most.z + 2 - at.z;
      out << fmt::format("<rect x=\"{0:.1f}\" y=\"{1:.1f}\" width=\"1\" height=\"1\" fill=\"#{2:02x}{2:02x}{2:02x}\"/>",
                         x - .5f, y - .5f, grey);
      if (const int here = (*all)[size_t(i)])
        out << fmt::format("<rect x=\"{:.1f}\" y=\"{:.1f}\" width=\"1\" height=\"1\" fill=\"{}\" opacity=\"{:.2f}\"/>",
                           x - .5f, y - .5f, colour, std::clamp(float(here) / full, .08f, 1.f));
      out << '\n';
    }
    for (auto [kind, mark] :
         {std::pair(servers::NavigationGraph::Red, "#ff8060"), {servers::NavigationGraph::Blue, "#60a0ff"}})
      for (size_t i = 0; i < 8; ++i) {
        const glm::vec3 at = navigation.SpawnPoint(kind, i);
        out << fmt::format("<circle cx=\"{:.1f}\" cy=\"{:.1f}\" r=\".6\" fill=\"{}\"/>\n", at.x + left,
                           most.z + 2 - at.z, mark);
      }
    left += width;
  }
  out << "</svg>\n";
}
