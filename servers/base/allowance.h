// How much somebody can have done of something by now. What he doesn't use he keeps for a while, since a bad line holds
// messages back and then hands them over all at once.
#pragma once
#include <algorithm>

namespace servers {

class Allowance {
 public:
  Allowance(double aSecond, double most) : aSecond(aSecond), most(most), saved(most) {}

  bool Spend(double much, double now) {
    saved += (now - std::max(last, 0.0)) * aSecond;
    last = now;
    if (much > saved) return false;  // it goes on growing, so that nobody is refused for ever
    saved = std::min(saved - much, most);
    return true;
  }

 private:
  double aSecond, most, saved, last = -1;
};

}  // namespace servers
