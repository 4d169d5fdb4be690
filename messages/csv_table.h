#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// A CSV table with a header line. Quotes are removed, and commas within quotes become spaces. Cells are views into the
// text. A key column is indexed on its first lookup.
class CsvTable {
 public:
  explicit CsvTable(std::string text);
  CsvTable(const CsvTable&) = delete;

  // A row may have fewer cells than the table has columns; the missing ones are absent.
  class Row {
   public:
    std::optional<std::string_view> Find(std::string_view column) const;
    std::string Text(std::string_view column) const;  // empty if absent
    int Int(std::string_view column, int fallback = 0) const;
    float Float(std::string_view column, float fallback = 0) const;

   private:
    friend class CsvTable;
    const CsvTable* table = nullptr;
    size_t row = 0;
  };

  const std::vector<std::string_view>& Columns() const { return columns; }
  bool Has(std::string_view column) const { return ColumnOf(column) < columns.size(); }
  size_t Rows() const { return starts.size() - 1; }
  Row At(size_t row) const;          // a row past the end has no cells
  std::vector<Row> Entries() const;  // rows whose first cell isn't empty
  // The first row with exactly that text in the key column.
  std::optional<Row> Find(std::string_view keyColumn, std::string_view key) const;

 private:
  size_t ColumnOf(std::string_view name) const;
  std::optional<std::string_view> Cell(size_t row, size_t column) const;
  void AddRow(std::string_view line);

  std::string text;
  std::vector<std::string_view> columns, cells;
  std::vector<uint32_t> starts{0};  // index of each row's first cell, then the end
  mutable std::vector<std::unordered_map<std::string_view, uint32_t>> indexes;  // by column
};
