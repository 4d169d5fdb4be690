#pragma once
#include <cmath>

#include "messages/fields.h"

// Checks that all positions, speeds and times in a message are usable: no infinity, no NaN, and nothing further away
// than any map reaches.
class ValidNumbers {
 public:
  template <class Message>
  static bool In(const Message& message) {
    ValidNumbers checker;
    checker.Check(message);
    return checker.isValid;
  }

  void operator()(auto&&... fields) { (Check(fields), ...); }

 private:
  void Check(float value) { isValid = isValid && std::abs(value) < 1e6f; }
  void Check(const glm::vec3& vector) { (*this)(vector.x, vector.y, vector.z); }
  template <Record T>
  void Check(const T& record) {
    const_cast<T&>(record).Fields(*this);
  }
  template <class Count, class T>
  void Check(CountedList<Count, Nothing, T> field) {
    for (const T& member : field.list) Check(member);
  }
  template <class... T>
  void Check(const std::variant<T...>& one) {
    std::visit(*this, one);
  }
  void Check(const auto&) {}

  bool isValid = true;
};
