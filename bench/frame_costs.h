#pragma once
#include <algorithm>
#include <ctime>
#include <vector>

// The processor time of each frame, whatever else runs on the machine.
class FrameCosts {
 public:
  explicit FrameCosts(clockid_t c) : clock(c) { costs.reserve(10000); }
  void Begin() { begun = Spent(); }
  void End() { costs.push_back(Spent() - begun); }
  double Percentile(double part) {  // percentile; `part` is 0 to 1
    std::sort(costs.begin(), costs.end());
    return costs[size_t(double(costs.size()) * part)];
  }

 private:
  double Spent() const {  // milliseconds
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
  }
  clockid_t clock;
  double begun = 0;
  std::vector<double> costs;
};
