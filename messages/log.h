#pragma once
#include <span>
#include <string>

#include "messages/fields.h"
#include "messages/identifiers.h"

// Removes the next field from a declaration like "user, Secret(token), Counted<uint16_t>(rooms)" and returns its name.
std::string_view NextFieldName(std::string_view& declared);

// Prints the fields of a message for the log: " result=0 room=7 title=\"duel\"".
class FieldPrinter {
 public:
  FieldPrinter(std::string& out, std::string_view names) : out(out), names(names) {}

  void operator()(auto&&... fields) { (PrintField(fields), ...); }

 private:
  template <class T>
  void PrintField(const T& field) {
    PrintName();
    Print(field);
  }
  template <class T>
  void PrintField(SkippedField<T>) {
    NextFieldName(names);
  }

  template <Number T>
  void Print(const T& value) {
    if constexpr (std::is_floating_point_v<T>) {
      PrintNumber(double(value));
    } else {
      PrintNumber(int64_t(value));
    }
  }
  void Print(const glm::vec3& vector) { PrintList(std::array{vector.x, vector.y, vector.z}); }
  void Print(const std::string& text);
  template <size_t Width>
  void Print(FixedText<Width> field) {
    Print(field.text);
  }
  template <class T>
  void Print(SecretField<T>) {
    out += "***";
  }
  template <class T>
  void Print(OptionalField<T> field) {
    if (field.sent) Print(field.value);
  }
  template <class T, size_t Size>
  void Print(const std::array<T, Size>& members) {
    PrintList(members);
  }
  template <class Count, class Between, class T>
  void Print(CountedList<Count, Between, T> field) {
    PrintList(field.list);
  }
  template <class Count>
  void Print(CountedList<Count, Nothing, uint8_t> field) {
    PrintBytes(field.list.size());
  }
  template <class Other, class T>
  void Print(SameCountList<Other, T> field) {
    PrintList(field.list);
  }
  void Print(RestOfPayload field) { PrintBytes(field.bytes.size()); }
  template <Record T>
  void Print(const T& record) {
    out += '{';
    FieldPrinter inner(out, T::fieldNames);
    const_cast<T&>(record).Fields(inner);
    out += " }";
  }

  template <Record... T>
  void Print(const std::variant<std::monostate, T...>& one) {
    static_cast<void>(((std::holds_alternative<T>(one) && (Print(T::kind), Print(std::get<T>(one)), true)) || ...));
  }

  void PrintList(const auto& members) {
    out += '[';
    for (auto& member : members) {
      if (&member != &*members.begin()) out += ' ';
      Print(member);
    }
    out += ']';
  }

  void PrintName();
  void PrintNumber(int64_t value);
  void PrintNumber(double value);
  void PrintBytes(size_t count);

  std::string& out;
  std::string_view names;  // declarations of the remaining fields
};

// "XQ_CREATEROOM_ACK result=0 room=7"
template <class Message>
std::string Describe(const Message& message) {
  std::string line = NameOf(Message::id);
  FieldPrinter printer(line, Message::fieldNames);
  const_cast<Message&>(message).Fields(printer);
  return line;
}
