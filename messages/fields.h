#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include <glm/vec3.hpp>

// A message or record declares its fields once, for reading, writing and logging:
//
//   struct CreateRoomAck {
//     static constexpr auto id = XQ_CREATEROOM_ACK;
//     uint8_t result = 0;
//     uint16_t room = 0;
//     FIELDS(result, room)
//   };
//
// Numbers, bools and enums are little-endian in their own size. Strings end with a zero byte. A std::array is sent
// without a count, a record as its fields, and a std::variant as the `kind` of its record, followed by that record.
// Everything else is declared by a wrapper around the member:
//
//   Secret(token)             never logged
//   Fixed<16>(nickname)       a string in exactly 16 bytes, padded with zeros
//   Counted<uint16_t>(rooms)  a count, then the list's members; a field before the list is sent between them
//   Rest(bytes)               the rest of the payload
//   SameCount(users, values)  the members of the second list, as many as the first list has
//   When(shown, room)         only sent if the condition is true, which must be known before reading
//   Skipped<uint32_t>()       an unused field of that type
#define FIELDS(...)                                            \
  static constexpr std::string_view fieldNames = #__VA_ARGS__; \
  void Fields([[maybe_unused]] auto& f) { f(__VA_ARGS__); }

template <class T>  // T is a reference to the member or one of the wrappers below
struct SecretField {
  T value;
};
template <class T>
SecretField<T> Secret(T&& value) {
  return {std::forward<T>(value)};
}

template <size_t Width>
struct FixedText {
  std::string& text;
};
template <size_t Width>
FixedText<Width> Fixed(std::string& text) {
  return {text};
}

template <class T>
struct SkippedField {};
template <class T>
SkippedField<T> Skipped() {
  return {};
}

struct Nothing {};
template <class Count, class Between, class T>
struct CountedList {
  Between between;  // sent between the count and the first member
  std::vector<T>& list;
};
template <class Count, class T>
CountedList<Count, Nothing, T> Counted(std::vector<T>& list) {
  return {{}, list};
}
template <class Count, class Between, class T>
CountedList<Count, Between, T> Counted(Between&& between, std::vector<T>& list) {
  return {std::forward<Between>(between), list};
}

template <class Other, class T>
struct SameCountList {
  const std::vector<Other>& other;
  std::vector<T>& list;
};
template <class Other, class T>
SameCountList<Other, T> SameCount(const std::vector<Other>& other, std::vector<T>& list) {
  return {other, list};
}

struct RestOfPayload {
  std::vector<uint8_t>& bytes;
};
inline RestOfPayload Rest(std::vector<uint8_t>& bytes) { return {bytes}; }

template <class T>
struct OptionalField {
  bool sent;
  T value;
};
template <class T>
OptionalField<T> When(bool sent, T&& value) {
  return {sent, std::forward<T>(value)};
}

template <class T>
concept Number = std::is_arithmetic_v<T> || std::is_enum_v<T>;
template <class T>
concept Plain = Number<T> || std::is_same_v<T, glm::vec3>;  // read whole or not at all
template <class T>
concept Record = requires {
  T::fieldNames;
};
