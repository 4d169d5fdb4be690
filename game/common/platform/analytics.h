#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

// Events for the publisher's statistics. Nothing collects them here; they are only logged.
struct Analytics {
  using Parameters = std::initializer_list<std::pair<std::string_view, std::string>>;

  static void LogEvent(std::string_view event, const Parameters& parameters = {});  // hides account numbers
  static std::string Now();                                                         // seconds since 1970
};
