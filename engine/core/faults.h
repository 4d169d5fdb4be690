#pragma once
#include <exception>
#include <string>
#include <vector>

namespace engine {
class Component;

// Each callback is a border: what is thrown inside ends that callback alone and is noted once.
struct Faults {
  template <class F>
  static void Guard(const Component& c, const char* what, F f) {
    try {
      f();
    } catch (const std::exception& e) {
      Note(c, what, e.what());
    }
  }
  template <class F>
  static void Guard(const char* what, F f) {
    try {
      f();
    } catch (const std::exception& e) {
      Note(what, e.what());
    }
  }
  static void Note(const Component& c, const char* what, const char* why);
  static void Note(const std::string& where, const char* why);
  static const std::vector<std::string>& All();  // a test ends by looking here
  static void Forget();
};

}  // namespace engine
