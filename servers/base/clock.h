// The servers' date and time in UTC: the system's, shifted if the options set a start date. With manual time, it
// advances together with the network's.
#pragma once
#include <chrono>
#include <cstdint>
#include <string>

#include "servers/base/network.h"

namespace servers {

constexpr int64_t secondsPerDay = 24 * 60 * 60;

class Clock {
 public:
  // `start` is "2026-12-24 18:00" or "2026-12-24"; empty = now. Throws std::invalid_argument.
  Clock(const Network& network, const std::string& start);

  int64_t Now() const { return offset + BaseTime(); }    // seconds since 1970
  int32_t Today() const { return DateOf(Now()); }        // e.g. 20261224
  int64_t Day() const { return Now() / secondsPerDay; }  // days since 1970, in UTC
  void Skip(int64_t seconds) { offset += seconds; }      // for tests

  static int32_t DateOf(int64_t time);      // e.g. 20261224
  static std::string TextOf(int64_t time);  // e.g. "2026-12-24 18:00:00"

 private:
  int64_t BaseTime() const;

  const Network& network;
  int64_t offset = 0;
};

}  // namespace servers
