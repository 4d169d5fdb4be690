#pragma once
#include <string_view>

// What the maker of a game counts of its players. Nobody collects it here: it stands in the log.
struct Analytics {
  static void LogEvent(std::string_view event);
  static void LogEvent(std::string_view event, std::string_view parameter, std::string_view value);
};
