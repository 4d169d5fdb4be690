#include "game/messages/log.h"

#include <fmt/format.h>

// The next member in a declaration like "user, Secret(token), Counted<uint16_t>(rooms)": the last word before its
// comma.
std::string_view FieldPrinter::NextName() {
  auto inWord = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
  int depth = 0;
  size_t end = 0;
  for (; end < names.size() && !(names[end] == ',' && depth == 0); ++end) {
    if (names[end] == '(' || names[end] == '<') ++depth;
    if (names[end] == ')' || names[end] == '>') --depth;
  }
  std::string_view name = names.substr(0, end);
  names.remove_prefix(std::min(end + 1, names.size()));
  while (!name.empty() && !inWord(name.back())) name.remove_suffix(1);
  size_t start = name.size();
  while (start > 0 && inWord(name[start - 1])) --start;
  return name.substr(start);
}

void FieldPrinter::PrintName() {
  out += ' ';
  out += NextName();
  out += '=';
}

void FieldPrinter::Print(const std::string& text) { fmt::format_to(std::back_inserter(out), "{:?}", text); }
void FieldPrinter::PrintNumber(int64_t value) { fmt::format_to(std::back_inserter(out), "{}", value); }
void FieldPrinter::PrintNumber(double value) { fmt::format_to(std::back_inserter(out), "{}", value); }
void FieldPrinter::PrintBytes(size_t count) { fmt::format_to(std::back_inserter(out), "{} bytes", count); }
