#include "messages/csv_table.h"

#include <algorithm>

#include "messages/numbers.h"

namespace {
// Removes the first line from the text, with its line break of any of the four kinds, and returns it.
std::string_view TakeLine(std::string_view& text) {
  const size_t end = std::min(text.find_first_of("\r\n"), text.size());
  const std::string_view line = text.substr(0, end);
  const bool pair =
      end + 1 < text.size() && text[end] != text[end + 1] && (text[end + 1] == '\r' || text[end + 1] == '\n');
  text.remove_prefix(std::min(end + (pair ? 2 : 1), text.size()));
  return line;
}

template <class F>
void Split(std::string_view line, F add) {
  for (size_t comma; (comma = line.find(',')) != line.npos; line.remove_prefix(comma + 1)) add(line.substr(0, comma));
  add(line);
}

// Edits the line in place, as it never gets longer.
std::string_view WithoutQuotes(std::string_view line) {
  char* const start = const_cast<char*>(line.data());
  char* to = start;
  bool quoted = false;
  for (char c : line)
    if (c == '"') quoted = !quoted;
    else *to++ = quoted && c == ',' ? ' ' : c;
  return {start, size_t(to - start)};
}
}  // namespace

CsvTable::CsvTable(std::string from) : text(std::move(from)) {
  std::string_view rest = text;
  const std::string_view header = TakeLine(rest);
  if (header.size() == text.size()) return;  // without a line break it isn't a table
  Split(header, [&](std::string_view name) { columns.push_back(name); });
  indexes.resize(columns.size());
  while (!rest.empty()) AddRow(TakeLine(rest));
  if (text.back() == '\n' || text.back() == '\r') AddRow("");  // a final line break adds an empty row
}

void CsvTable::AddRow(std::string_view line) {
  if (line.find('"') != line.npos) line = WithoutQuotes(line);
  size_t count = 0;
  Split(line, [&](std::string_view cell) {
    if (count++ < columns.size()) cells.push_back(cell);
  });
  starts.push_back(uint32_t(cells.size()));
}

size_t CsvTable::ColumnOf(std::string_view name) const {
  return size_t(std::find(columns.begin(), columns.end(), name) - columns.begin());
}
std::optional<std::string_view> CsvTable::Cell(size_t row, size_t column) const {
  if (row >= Rows() || column >= starts[row + 1] - starts[row]) return {};
  return cells[starts[row] + column];
}

CsvTable::Row CsvTable::At(size_t row) const {
  Row r;
  r.table = this;
  r.row = row;
  return r;
}
std::vector<CsvTable::Row> CsvTable::Entries() const {
  std::vector<Row> all;
  for (size_t row = 0; row < Rows(); ++row)
    if (!Cell(row, 0).value_or("").empty()) all.push_back(At(row));
  return all;
}
std::optional<CsvTable::Row> CsvTable::Find(std::string_view keyColumn, std::string_view key) const {
  const size_t column = ColumnOf(keyColumn);
  if (column >= columns.size()) return {};
  auto& index = indexes[column];
  if (index.empty())
    for (uint32_t row = 0; row < Rows(); ++row)
      if (auto cell = Cell(row, column)) index.emplace(*cell, row);
  auto found = index.find(key);
  if (found == index.end()) return {};
  return At(found->second);
}

std::optional<std::string_view> CsvTable::Row::Find(std::string_view column) const {
  return table ? table->Cell(row, table->ColumnOf(column)) : std::nullopt;
}
std::string CsvTable::Row::Text(std::string_view column) const { return std::string(Find(column).value_or("")); }
int CsvTable::Row::Int(std::string_view column, int fallback) const {
  return ReadNumber<int>(Find(column).value_or("")).value_or(fallback);
}
float CsvTable::Row::Float(std::string_view column, float fallback) const {
  return ReadNumber<float>(Find(column).value_or("")).value_or(fallback);
}
