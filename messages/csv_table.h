#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// A text of rows below a header line. Lines are cut at every comma; inside quotes a comma becomes a blank, and the
// quotes go. Cells stay where they are in the text, and a key column is indexed when it is first asked for.
class CsvTable {
 public:
  explicit CsvTable(std::string text);
  CsvTable(const CsvTable&) = delete;

  // Cells that its line lacks are absent.
  class Row {
   public:
    std::optional<std::string_view> Find(std::string_view column) const;
    std::string Text(std::string_view column) const;  // "" when absent
    int Int(std::string_view column, int otherwise = 0) const;
    float Float(std::string_view column, float otherwise = 0) const;

   private:
    friend class CsvTable;
    const CsvTable* table = nullptr;
    size_t row = 0;
  };

  const std::vector<std::string_view>& Columns() const { return columns; }
  bool Has(std::string_view column) const { return ColumnOf(column) < columns.size(); }
  size_t Rows() const { return starts.size() - 1; }
  Row At(size_t row) const;          // one past the end has no cells
  std::vector<Row> Entries() const;  // without those that have nothing in their first cell
  // The first that holds exactly that text.
  std::optional<Row> Find(std::string_view keyColumn, std::string_view key) const;

 private:
  size_t ColumnOf(std::string_view name) const;
  std::optional<std::string_view> Cell(size_t row, size_t column) const;
  void CutRow(std::string_view line);

  std::string text;
  std::vector<std::string_view> columns, cells;
  std::vector<uint32_t> starts{0};                                              // of each row in `cells`, and the end
  mutable std::vector<std::unordered_map<std::string_view, uint32_t>> indexes;  // by column
};
