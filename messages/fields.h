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

// A message or record says once what it sends, for reading, writing and the log alike:
//
//   struct CreateRoomAck {
//     static constexpr auto id = XQ_CREATEROOM_ACK;
//     uint8_t result = 0;
//     uint16_t room = 0;
//     FIELDS(result, room)
//   };
//
// Numbers, bool and enumerations go little-endian in their own width, texts end in a zero byte, an std::array sends its
// members without a count, a record its own fields, a std::variant of records the `kind` of the one it holds and then
// that record. Everything else is said around the member:
//
//   Secret(token)             is never printed
//   Fixed<16>(nickname)       text in exactly 16 bytes, filled up with zeros
//   Counted<uint16_t>(rooms)  that count, then the members of the list; a field before the list is sent between them
//   Rest(bytes)               whatever is left of the payload
//   AsMany(users, values)     the members of the second list, as many as the first one has
//   When(shown, room)         only sent if the first one is true; it must be known before reading
//   Skipped<uint32_t>()       bytes that nobody reads
#define FIELDS(...)                                            \
  static constexpr std::string_view fieldNames = #__VA_ARGS__; \
  void Fields([[maybe_unused]] auto& f) { f(__VA_ARGS__); }

template <class T>  // T: a reference to the member, or one of the wrappers below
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
  Between between;  // a field that stands between the count and the first member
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
struct ListAsLong {
  const std::vector<Other>& other;
  std::vector<T>& list;
};
template <class Other, class T>
ListAsLong<Other, T> AsMany(const std::vector<Other>& other, std::vector<T>& list) {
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
