#pragma once
#include <exception>
#include <string>
#include <vector>

namespace engine {
class Component;

// Catches exceptions at the boundary of each callback, so that one ends only that callback. Each distinct fault is
// logged once.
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
  static const std::vector<std::string>& All();  // tests check that this is empty at the end
  static void Clear();
};

}  // namespace engine
