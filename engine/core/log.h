#pragma once
#include <fmt/format.h>

#include <functional>
#include <string>
#include <string_view>

namespace engine {

// Writes lines to standard error and to the listener (the console or a test). Thread-safe.
struct Log {
  static void Line(std::string_view text);
  template <class... A>
  static void Line(fmt::format_string<A...> format, A&&... args) {
    Line(std::string_view(fmt::format(format, std::forward<A>(args)...)));
  }
  static void Detail(std::string_view text);  // only to the listener
  static void Once(std::string_view text);  // logs each distinct text once; for messages that would repeat every frame
  static void Listen(std::function<void(std::string_view)> listener);  // replaces the listener; null removes it
  static void Quiet(bool on);                                          // true = nothing on standard error
};

}  // namespace engine
