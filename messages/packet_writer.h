#pragma once
#include <algorithm>
#include <limits>

#include "messages/fields.h"

// Appends fields to a payload in the format that PacketReader reads.
class PacketWriter {
 public:
  explicit PacketWriter(std::vector<uint8_t>& payload) : payload(payload) {}

  void operator()(auto&&... fields) { (Write(fields), ...); }

  template <Plain T>
  void Write(const T& value) {
    Append(&value, sizeof(T));
  }

  void Write(const std::string& text) {
    Append(text.c_str(), std::min(text.find('\0'), text.size()));  // an embedded zero would shift all following fields
    payload.push_back(0);
  }

  template <size_t Width>
  void Write(FixedText<Width> field) {
    size_t length = std::min(field.text.size(), Width);
    if (length < field.text.size())
      while (length > 0 && (field.text[length] & 0xC0) == 0x80) --length;  // don't split a UTF-8 character
    Append(field.text.data(), length);
    payload.resize(payload.size() + Width - length);
  }

  template <class T, size_t Size>
  void Write(const std::array<T, Size>& members) {
    for (const T& member : members) Write(member);
  }

  template <class Count, class Between, class T>
  void Write(CountedList<Count, Between, T> field) {
    size_t count = std::min<size_t>(field.list.size(), std::numeric_limits<Count>::max());
    Write(Count(count));
    Write(field.between);
    for (size_t i = 0; i < count; ++i) Write(field.list[i]);
  }

  template <class Other, class T>
  void Write(SameCountList<Other, T> field) {
    field.list.resize(field.other.size());
    for (const T& member : field.list) Write(member);
  }

  void Write(RestOfPayload field) { Append(field.bytes.data(), field.bytes.size()); }

  void Write(Nothing) {}

  template <class T>
  void Write(OptionalField<T> field) {
    if (field.sent) Write(field.value);
  }

  template <class T>
  void Write(SkippedField<T>) {
    Write(T{});
  }

  template <class T>
  void Write(SecretField<T> field) {
    Write(field.value);
  }

  template <Record T>
  void Write(const T& record) {
    const_cast<T&>(record).Fields(*this);  // Fields() isn't const because readers use it as well
  }

  template <Record... T>
  void Write(const std::variant<std::monostate, T...>& one) {
    if (one.index() == 0) return Write(uint8_t{0xFF});  // not a valid kind in any message
    static_cast<void>(
        ((std::holds_alternative<T>(one) && (Write(uint8_t(T::kind)), Write(std::get<T>(one)), true)) || ...));
  }

 private:
  void Append(const void* bytes, size_t size) {
    auto first = static_cast<const uint8_t*>(bytes);
    payload.insert(payload.end(), first, first + size);
  }

  std::vector<uint8_t>& payload;
};
