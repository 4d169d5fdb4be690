#pragma once
#include <string_view>

// Events for the publisher's statistics. Nothing collects them here; they are only logged.
struct Analytics {
  static void LogEvent(std::string_view event);
  static void LogEvent(std::string_view event, std::string_view parameter, std::string_view value);
};
