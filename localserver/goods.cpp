#include "localserver/goods.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <functional>
#include <sstream>

#include "game/messages/find.h"

namespace localserver {

namespace {

std::vector<std::string> Cells(std::string line) {
  if (!line.empty() && line.back() == '\r') line.pop_back();
  std::vector<std::string> cells;
  std::istringstream stream(line);
  for (std::string cell; std::getline(stream, cell, ',');) cells.push_back(cell);
  return cells;
}

// Calls back for each row, with a way to get a cell by its column.
void Read(const std::string& contentFolder, const char* table,
          const std::function<void(std::function<std::string(const char*)>)>& row) {
  std::ifstream file(contentFolder + "/CSV/" + table + ".csv");
  std::string line;
  if (!std::getline(file, line)) return;
  if (line.starts_with("\xEF\xBB\xBF")) line.erase(0, 3);
  std::vector<std::string> columns = Cells(line);
  while (std::getline(file, line)) {
    std::vector<std::string> cells = Cells(line);
    if (cells.empty() || cells[0].empty()) continue;
    row([&](const char* column) {
      size_t index = std::find(columns.begin(), columns.end(), column) - columns.begin();
      return index < cells.size() ? cells[index] : "";
    });
  }
}

template <class Integer = int>
Integer Number(const std::string& text) {
  return Integer(std::atoll(text.c_str()));
}

}  // namespace

Goods::Goods(const std::string& contentFolder) {
  Read(contentFolder, "Weapon", [this](auto cell) {
    weapons.push_back({cell("ITEMCODE"), Number<uint16_t>(cell("CID")), Number(cell("GROUP")), Number(cell("SLOT")),
                       cell("NAME"), Number(cell("DAMAGE")), Number(cell("firing_rate"))});
  });
  Read(contentFolder, "Equipitems", [this](auto cell) {
    costumes.push_back({cell("ITEMCODE"), Number<int32_t>(cell("CID"))});
  });
  Read(contentFolder, "Force", [this](auto cell) {
    forces.push_back({Number<uint16_t>(cell("DEFINEID")), Number<uint16_t>(cell("UNIQUEID"))});
  });
  Read(contentFolder, "EmblemList", [this](auto cell) { emblems.push_back(Number<int32_t>(cell("ID"))); });
  Read(contentFolder, "TitleList", [this](auto cell) { titles.push_back(Number<int32_t>(cell("ID"))); });
  Read(contentFolder, "Webitems", [this](auto cell) { webItems.push_back(Number<uint32_t>(cell("CID"))); });
}

const Weapon* Goods::FindWeapon(const std::string& code) const { return FindBy(weapons, &Weapon::code, code); }

const Weapon* Goods::FindNamedWeapon(const std::string& name) const { return FindBy(weapons, &Weapon::name, name); }

const Costume* Goods::FindCostume(const std::string& code) const { return FindBy(costumes, &Costume::code, code); }

}  // namespace localserver
