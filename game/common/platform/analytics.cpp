#include "game/common/platform/analytics.h"

#include "engine/core/log.h"

void Analytics::LogEvent(std::string_view event) { engine::Log::Detail(fmt::format("event {}", event)); }
void Analytics::LogEvent(std::string_view event, std::string_view parameter, std::string_view value) {
  engine::Log::Detail(fmt::format("event {} {}={}", event, parameter, value));
}
