// The date on the servers, in UTC: the system's, or as far ahead of it as the options' date was at the start. Where
// time is handed in, it moves with that.
#pragma once
#include <chrono>
#include <cstdint>
#include <string>

#include "servers/base/network.h"

namespace servers {

constexpr int64_t secondsADay = 24 * 60 * 60;

class Clock {
 public:
  // `begin` as "2026-12-24 18:00" or "2026-12-24"; empty: now. Throws std::invalid_argument.
  Clock(const Network& network, const std::string& begin);

  int64_t Now() const { return ahead + Passing(); }    // seconds since 1970
  int32_t Today() const { return DateOf(Now()); }      // 20261224
  int64_t Day() const { return Now() / secondsADay; }  // since 1970; the next one begins at midnight
  void Skip(int64_t seconds) { ahead += seconds; }     // for tests

  static int32_t DateOf(int64_t time);      // 20261224
  static std::string TextOf(int64_t time);  // "2026-12-24 18:00:00"

 private:
  int64_t Passing() const;

  const Network& network;
  int64_t ahead = 0;
};

}  // namespace servers
