#pragma once
#include <cmath>

#include "messages/fields.h"

// Checks that all positions, speeds and times in a message are usable: no infinity, no NaN, and nothing further away
// than any map reaches.
class SoundNumbers {
 public:
  template <class Message>
  static bool In(const Message& message) {
    SoundNumbers check;
    check.See(message);
    return check.sound;
  }

  void operator()(auto&&... fields) { (See(fields), ...); }

 private:
  void See(float value) { sound = sound && std::abs(value) < 1e6f; }
  void See(const glm::vec3& vector) { (*this)(vector.x, vector.y, vector.z); }
  template <Record T>
  void See(const T& record) {
    const_cast<T&>(record).Fields(*this);
  }
  template <class Count, class T>
  void See(CountedList<Count, Nothing, T> field) {
    for (const T& member : field.list) See(member);
  }
  template <class... T>
  void See(const std::variant<T...>& one) {
    std::visit(*this, one);
  }
  void See(const auto&) {}

  bool sound = true;
};
