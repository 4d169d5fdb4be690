// A token bucket that limits how much may be done per second. Unused tokens are saved up to a maximum, since a bad
// connection delays messages and then delivers them all at once.
#pragma once
#include <algorithm>

namespace servers {

class Allowance {
 public:
  Allowance(double aSecond, double most) : aSecond(aSecond), most(most), saved(most) {}

  bool Spend(double much, double now) {
    saved += (now - std::max(last, 0.0)) * aSecond;
    last = now;
    if (much > saved) return false;  // not capped here, so that a large amount is possible in the end
    saved = std::min(saved - much, most);
    return true;
  }

 private:
  double aSecond, most, saved, last = -1;
};

}  // namespace servers
