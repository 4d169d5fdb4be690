// Serialises stored data as JSON, each field under its name. Reading skips missing and mismatched fields, which keep
// their values, so fields can be added and removed.
#pragma once
#include <charconv>
#include <cmath>
#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "messages/fields.h"

namespace servers {

std::vector<std::string> FieldNames(std::string_view declared);  // the names in a FIELDS declaration, in order
template <::Record T>
const std::vector<std::string>& FieldNames() {
  static const std::vector<std::string> names = FieldNames(T::fieldNames);
  return names;
}

// The value inside a field's wrapper, if it has one.
template <class T>
T& Unwrapped(T& field) {
  return field;
}
template <size_t Width>
std::string& Unwrapped(FixedText<Width>& field) {
  return field.text;
}
template <class Count, class Between, class T>
std::vector<T>& Unwrapped(CountedList<Count, Between, T>& field) {
  return field.list;
}
template <class T>
auto& Unwrapped(SecretField<T>& field) {
  return Unwrapped(field.value);
}

class JsonWriter {
 public:
  explicit JsonWriter(std::string& out) : out(out) {}

  template <Number T>
  void Write(const T& value) {
    if constexpr (std::is_enum_v<T>) {
      Write(std::underlying_type_t<T>(value));
    } else if constexpr (std::is_same_v<T, bool>) {
      out += value ? "true" : "false";
    } else if (std::is_floating_point_v<T> && !std::isfinite(double(value))) {
      out += "null";
    } else {
      char digits[32];
      out.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
    }
  }
  void Write(const std::string& text);
  template <class T>
  void Write(const std::vector<T>& members) {
    WriteList(members);
  }
  template <class T, size_t Size>
  void Write(const std::array<T, Size>& members) {
    WriteList(members);
  }
  template <class Key, class T>
  void Write(const std::map<Key, T>& members) {
    out += '{';
    for (const auto& [key, member] : members) {
      Separate();
      if constexpr (Number<Key>) {
        Write(std::to_string(key));
      } else {
        Write(key);
      }
      out += ':';
      Write(member);
    }
    out += '}';
  }
  template <::Record T>
  void Write(const T& record) {
    out += '{';
    auto name = FieldNames<T>().begin();
    auto write = [&](auto&&... fields) { (WriteField(*name++, fields), ...); };
    const_cast<T&>(record).Fields(write);  // Fields() isn't const because reading uses it, too
    out += '}';
  }

 private:
  template <class T>
  void WriteField(const std::string& name, T& field) {
    Separate();
    out += '"';
    out += name;
    out += "\":";
    Write(Unwrapped(field));
  }
  template <class T>
  void WriteField(const std::string&, SkippedField<T>&) {}

  void WriteList(const auto& members) {
    out += '[';
    for (const auto& member : members) {
      Separate();
      Write(member);
    }
    out += ']';
  }
  void Separate() {
    if (out.back() != '{' && out.back() != '[') out += ',';
  }

  std::string& out;
};

class JsonReader {
 public:
  using Json = nlohmann::json;

  template <Number T>
  static void Read(const Json& from, T& value) {
    if (from.is_boolean()) {
      value = T(from.get<bool>());
    } else if (from.is_number_float()) {
      value = T(from.get<double>());
    } else if (from.is_number()) {
      value = T(from.get<int64_t>());
    }
  }
  static void Read(const Json& from, std::string& text) {
    if (from.is_string()) text = from.get_ref<const std::string&>();
  }
  template <class T>
  static void Read(const Json& from, std::vector<T>& members) {
    if (!from.is_array()) return;
    members.clear();
    members.reserve(from.size());
    for (const Json& one : from) Read(one, members.emplace_back());
  }
  template <class T, size_t Size>
  static void Read(const Json& from, std::array<T, Size>& members) {
    for (size_t i = 0; from.is_array() && i < std::min(Size, from.size()); ++i) Read(from[i], members[i]);
  }
  template <class Key, class T>
  static void Read(const Json& from, std::map<Key, T>& members) {
    if (!from.is_object()) return;
    members.clear();
    for (const auto& [name, one] : from.items()) {
      Key key{};
      if constexpr (Number<Key>) {
        std::from_chars(name.data(), name.data() + name.size(), key);
      } else {
        key = name;
      }
      Read(one, members[key]);
    }
  }
  template <::Record T>
  static void Read(const Json& from, T& record) {
    if (!from.is_object()) return;
    auto name = FieldNames<T>().begin();
    auto read = [&](auto&&... fields) { (ReadField(from, *name++, fields), ...); };
    record.Fields(read);
  }

 private:
  template <class T>
  static void ReadField(const Json& from, const std::string& name, T& field) {
    if (const auto found = from.find(name); found != from.end()) Read(*found, Unwrapped(field));
  }
  template <class T>
  static void ReadField(const Json&, const std::string&, SkippedField<T>&) {}
};

template <class T>
std::string ToJson(const T& value) {
  std::string text;
  JsonWriter(text).Write(value);
  return text;
}

// Returns false and changes nothing if the text isn't valid JSON.
template <class T>
[[nodiscard]] bool FromJson(const std::string& text, T& value) {
  const auto json = JsonReader::Json::parse(text, nullptr, false);
  if (json.is_discarded()) return false;
  JsonReader::Read(json, value);
  return true;
}

}  // namespace servers
