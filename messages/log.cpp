#include "messages/log.h"

#include <fmt/format.h>

std::string_view NextFieldName(std::string_view& declared) {
  auto inWord = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
  int depth = 0;
  size_t end = 0;
  for (; end < declared.size() && !(declared[end] == ',' && depth == 0); ++end) {
    if (declared[end] == '(' || declared[end] == '<') ++depth;
    if (declared[end] == ')' || declared[end] == '>') --depth;
  }
  std::string_view name = declared.substr(0, end);  // the last word before the comma
  declared.remove_prefix(std::min(end + 1, declared.size()));
  while (!name.empty() && !inWord(name.back())) name.remove_suffix(1);
  size_t start = name.size();
  while (start > 0 && inWord(name[start - 1])) --start;
  return name.substr(start);
}

void FieldPrinter::PrintName() {
  out += ' ';
  out += NextFieldName(names);
  out += '=';
}

void FieldPrinter::Print(const std::string& text) { fmt::format_to(std::back_inserter(out), "{:?}", text); }
void FieldPrinter::PrintNumber(int64_t value) { fmt::format_to(std::back_inserter(out), "{}", value); }
void FieldPrinter::PrintNumber(double value) { fmt::format_to(std::back_inserter(out), "{}", value); }
void FieldPrinter::PrintBytes(size_t count) { fmt::format_to(std::back_inserter(out), "{} bytes", count); }
