#include "servers/base/clock.h"

#include <cstdio>
#include <ctime>
#include <stdexcept>

namespace servers {

namespace {

std::tm UtcParts(int64_t time) {
  const time_t seconds = time;
  std::tm parts{};
  gmtime_r(&seconds, &parts);
  return parts;
}

int64_t ParseDate(const std::string& text) {
  if (text.empty()) return std::time(nullptr);
  std::tm parts{};
  const int read = std::sscanf(text.c_str(), "%4d-%2d-%2d %2d:%2d", &parts.tm_year, &parts.tm_mon, &parts.tm_mday,
                               &parts.tm_hour, &parts.tm_min);
  if (read != 3 && read != 5) throw std::invalid_argument("not a date: " + text);
  parts.tm_year -= 1900;
  parts.tm_mon -= 1;
  return timegm(&parts);
}

}  // namespace

Clock::Clock(const Network& network, const std::string& start)
    : network(network), offset(ParseDate(start) - BaseTime()) {}

// Uses the system's clock, as clients do: the network's steady clock can stop while the machine sleeps.
int64_t Clock::BaseTime() const { return network.IsTimeManual() ? int64_t(network.Now()) : std::time(nullptr); }

int32_t Clock::DateOf(int64_t time) {
  const std::tm parts = UtcParts(time);
  return (parts.tm_year + 1900) * 10000 + (parts.tm_mon + 1) * 100 + parts.tm_mday;
}

std::string Clock::TextOf(int64_t time) {
  const std::tm parts = UtcParts(time);
  char text[32];
  return {text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &parts)};
}

}  // namespace servers
