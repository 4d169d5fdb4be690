#pragma once
#include <algorithm>
#include <bit>
#include <cstring>
#include <span>

#include "messages/fields.h"
#include "messages/utf8.h"

static_assert(std::endian::native == std::endian::little,
              "numbers are copied without conversion, and the protocol is little-endian");

// Reading never fails and never trusts its input: a field for which bytes are missing reads as zero or empty and
// consumes nothing.
class PacketReader {
 public:
  explicit PacketReader(std::span<const uint8_t> payload) : at(payload.data()), end(payload.data() + payload.size()) {}

  void operator()(auto&&... fields) { (Read(fields), ...); }

  template <Plain T>
  void Read(T& value) {
    if (Left() < sizeof(T)) {
      value = T{};
      return;
    }
    if constexpr (std::is_same_v<T, bool>) {
      value = *at != 0;
    } else {
      std::memcpy(&value, at, sizeof(T));
    }
    at += sizeof(T);
  }

  void Read(std::string& text) {
    const void* zero = Left() > 0 ? std::memchr(at, 0, Left()) : nullptr;
    if (!zero) return text.clear();
    ReadText(text, static_cast<const uint8_t*>(zero) - at);
    ++at;
  }

  template <size_t Width>
  void Read(FixedText<Width> field) {
    field.text.clear();
    if (Left() < Width) return;
    ReadText(field.text, Width);
    field.text.erase(0, field.text.find_first_not_of('\0'));
    field.text.erase(field.text.find_last_not_of('\0') + 1);
  }

  template <class T, size_t Size>
  void Read(std::array<T, Size>& members) {
    for (T& member : members) Read(member);
  }

  // The count can't be trusted: the list ends where the payload ends.
  template <class Count, class Between, class T>
  void Read(CountedList<Count, Between, T> field) {
    Count count = 0;
    Read(count);
    Read(field.between);
    field.list.clear();
    for (; count > 0; --count) {
      const uint8_t* before = at;
      Read(field.list.emplace_back());
      if (at == before) return field.list.pop_back();
      // Assumes that all members are as long as the first.
      if (field.list.size() == 1) field.list.reserve(std::min<size_t>(count, 1 + Left() / (at - before)));
    }
  }

  template <class Count>
  void Read(CountedList<Count, Nothing, uint8_t> field) {
    Count count = 0;
    Read(count);
    size_t length = count > 0 ? std::min<size_t>(count, Left()) : 0;
    field.list.assign(at, at + length);
    at += length;
  }

  template <class Other, class T>
  void Read(SameCountList<Other, T> field) {
    field.list.resize(field.other.size());
    for (T& member : field.list) Read(member);
  }

  void Read(RestOfPayload field) {
    field.bytes.assign(at, end);
    at = end;
  }

  void Read(Nothing) {}

  template <class T>
  void Read(OptionalField<T> field) {
    if (field.sent) Read(field.value);
  }

  template <class T>
  void Read(SkippedField<T>) {
    T ignored;
    Read(ignored);
  }

  template <class T>
  void Read(SecretField<T> field) {
    Read(field.value);
  }

  template <Record T>
  void Read(T& record) {
    record.Fields(*this);
  }

  template <Record... T>  // monostate for an unknown kind
  void Read(std::variant<std::monostate, T...>& one) {
    uint8_t kind = 0;
    Read(kind);
    one = {};
    static_cast<void>(((kind == uint8_t(T::kind) && (Read(one.template emplace<T>()), true)) || ...));
  }

 private:
  size_t Left() const { return end - at; }

  void ReadText(std::string& text, size_t size) {
    std::string_view bytes(reinterpret_cast<const char*>(at), size);
    at += size;
    if (IsAscii(bytes)) {
      text = bytes;
    } else {
      text = ValidUtf8(bytes);
    }
  }

  const uint8_t* at;
  const uint8_t* end;
};
