// A token bucket that limits how much may be done per second. Unused tokens are saved up to a maximum, since a bad
// connection delays messages and then delivers them all at once.
#pragma once
#include <algorithm>
#include <cstdint>
#include <map>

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
  bool IsFull(double now) const { return saved + (now - last) * perSecond >= max; }

 private:
  double perSecond, max, saved, last = -1;
};

// An allowance for each IPv4 address, so that one address can't use up what others need.
class AllowancePerAddress {
 public:
  AllowancePerAddress(double perSecond, double max) : unused(perSecond, max) {}

  bool Spend(uint32_t address, double now) {
    if (!byAddress.contains(address))
      std::erase_if(byAddress, [&](const auto& one) { return one.second.IsFull(now); });  // as good as new
    return byAddress.emplace(address, unused).first->second.Spend(1, now);
  }

 private:
  const Allowance unused;
  std::map<uint32_t, Allowance> byAddress;
};

}  // namespace servers
