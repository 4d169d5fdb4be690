/*
 * Keeps the servers' time as an offset from the device's clock, so that Now() runs on between
 * calls of Set(); before the first call it is simply the device's time.
 */
#include "game/common/data/calendar.h"

#include "engine/app/clock.h"
#include "game/engine.h"

static std::time_t serverOffset = 0;  // how far the servers' clock is ahead of the device's, in seconds

void Calendar::Set(std::time_t now) { serverOffset = now - Clock::Date(); }
std::time_t Calendar::Now() { return Clock::Date() + serverOffset; }
int Calendar::DateOf(std::time_t time) {
  std::tm date{};
  gmtime_r(&time, &date);
  return (date.tm_year + 1900) * 10000 + (date.tm_mon + 1) * 100 + date.tm_mday;
}
int Calendar::Today() { return DateOf(Now()); }
int Calendar::ThisMonth() {
  // Can differ from Today() around midnight: at 20:00 UTC on 31 December 2026, a device at UTC+7
  // gets 202701 here, but 20261231 there.
  const std::time_t now = Now();
  std::tm date{};
  localtime_r(&now, &date);
  return (date.tm_year + 1900) * 100 + date.tm_mon + 1;
}
