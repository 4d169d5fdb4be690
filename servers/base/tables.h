// Reads the tables that the client uses, too.
#pragma once
#include <fstream>
#include <iterator>
#include <string>

#include "messages/csv_table.h"

namespace servers {

template <class F>
void EachRow(const std::string& contentFolder, const std::string& name, F take) {  // no-op if there is no such table
  std::ifstream file(contentFolder + "/CSV/" + name + ".csv");
  const CsvTable table(std::string(std::istreambuf_iterator<char>(file), {}));
  for (const CsvTable::Row& row : table.Entries()) take(row);
}

}  // namespace servers
