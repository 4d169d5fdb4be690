#pragma once
#include <type_traits>
#include <utility>

#include "field_type.h"

namespace engine {

// A field that templates set and everyone can read, but only its class can change, because its setter also has to
// update the display.
template <class Owner, class T>
class ReadOnly {
 public:
  ReadOnly(T v = {}) : value(v) {}
  ReadOnly(const ReadOnly&) = default;
  operator const T&() const { return value; }

 private:
  friend Owner;
  ReadOnly& operator=(const ReadOnly&) = default;
  T value;
};
template <class Owner, class T>
requires std::is_class_v<T>
class ReadOnly<Owner, T> : public T {
 public:
  ReadOnly() = default;
  ReadOnly(T v) : T(std::move(v)) {}
  ReadOnly(const ReadOnly&) = default;

 private:
  friend Owner;
  using T::operator=;
  ReadOnly& operator=(const ReadOnly&) = default;
};
template <class Owner, class T>
struct FieldTypeFor<ReadOnly<Owner, T>> : FieldTypeFor<T> {};

}  // namespace engine
