/*
 * Reads the built-in tables and finds cells by row number or by the value of a key column. Every
 * lookup goes through Table(), which parses a file at its first use and keeps the result, so
 * ReadAllCsv() only does that work in advance. Whatever is missing on the way, be it table, row or
 * cell, ends in an empty result, noInt or NaN rather than an exception.
 */
#include "game/common/data/csv_manager.h"

void CSVManager::ReadAllCsv() {
  for (int i = 1; i < int(CSVList::End); ++i) Table(CSVList(i));
}

const CsvTable* CSVManager::Table(CSVList table) {
  // Keeps the index inside `tables`, which has no element for End.
  if (table <= CSVList::None || table >= CSVList::End) return nullptr;
  auto& cached = tables[size_t(table)];
  if (!cached)
    if (auto file = Content::Read("CSV/" + NameOf(table), TextAsset::endings))
      cached = std::make_unique<CsvTable>(TextAsset::Read(*file)->text);
  return cached.get();
}
size_t CSVManager::Rows(CSVList table) {
  const CsvTable* t = Table(table);
  return t ? t->Rows() : 0;
}
CSVManager::Row CSVManager::At(CSVList table, size_t row) {
  const CsvTable* t = Table(table);
  return t ? t->At(row) : Row();
}

std::optional<CSVManager::Row> CSVManager::Find(CSVList table, std::string_view keyColumn, std::string_view key) {
  const CsvTable* t = Table(table);
  return t ? t->Find(keyColumn, key) : std::nullopt;
}
std::optional<std::string> CSVManager::GetStringItem(CSVList table, std::string_view keyColumn, std::string_view key,
                                                     std::string_view column) {
  const auto row = Find(table, keyColumn, key);
  const auto cell = row ? row->Find(column) : std::nullopt;
  return cell ? std::optional(std::string(*cell)) : std::nullopt;
}
std::string TableText(CSVList table, std::string_view keyColumn, std::string_view key, std::string_view column) {
  return CSVManager::Instance().GetStringItem(table, keyColumn, key, column).value_or("");
}
int CSVManager::GetIntItem(CSVList table, std::string_view keyColumn, std::string_view key, std::string_view column) {
  const auto row = Find(table, keyColumn, key);
  // noInt rather than 0 or -1, which a cell may really contain.
  return row ? row->Int(column, noInt) : noInt;
}
float CSVManager::GetFloatItem(CSVList table, std::string_view keyColumn, std::string_view key,
                               std::string_view column) {
  // NaN is unequal even to itself, so callers have to test with std::isnan, not with ==.
  const float none = std::numeric_limits<float>::quiet_NaN();
  const auto row = Find(table, keyColumn, key);
  return row ? row->Float(column, none) : none;
}
std::optional<std::string> CSVManager::GetStringItem(CSVList table, int row, std::string_view column) {
  // Tested before the cast, which would turn -1 into a huge row number.
  const auto cell = row < 0 ? std::nullopt : At(table, size_t(row)).Find(column);
  return cell ? std::optional(std::string(*cell)) : std::nullopt;
}
int CSVManager::GetIntItem(CSVList table, int row, std::string_view column) {
  return row < 0 ? noInt : At(table, size_t(row)).Int(column, noInt);
}
