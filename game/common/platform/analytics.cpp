/*
 * Turns an event and its parameters into one log line, such as "event gc_login", with *** in place
 * of g_user_id's value.
 */
#include "game/common/platform/analytics.h"

#include <ctime>

#include "engine/core/log.h"

void Analytics::LogEvent(std::string_view event, const Parameters& parameters) {
  std::string line = fmt::format("event {}", event);
  for (auto& [name, value] : parameters) line += fmt::format(" {}={}", name, name == "g_user_id" ? "***" : value);
  engine::Log::Detail(line);
}
std::string Analytics::Now() { return std::to_string(std::time(nullptr)); }
