// A token bucket that limits how much may be done per second. Unused tokens are saved up to a maximum, since a bad
// connection delays messages and then delivers them all at once.
#pragma once
#include <algorithm>

namespace servers {

class Allowance {
 public:
  Allowance(double perSecond, double max) : perSecond(perSecond), max(max), saved(max) {}

  bool Spend(double amount, double now) {
    saved += (now - std::max(last, 0.0)) * perSecond;
    last = now;
    if (amount > saved) return false;  // not capped here, so that a large amount is possible in the end
    saved = std::min(saved - amount, max);
    return true;
  }

 private:
  double perSecond, max, saved, last = -1;
};

}  // namespace servers
