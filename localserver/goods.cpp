#include "localserver/goods.h"

#include <fstream>
#include <iterator>

#include "game/messages/csv_table.h"
#include "game/messages/find.h"

namespace localserver {

namespace {

using Row = CsvTable::Row;

template <class F>
void Read(const std::string& contentFolder, const std::string& name, F take) {
  std::ifstream file(contentFolder + "/CSV/" + name + ".csv");
  const CsvTable table(std::string(std::istreambuf_iterator<char>(file), {}));
  for (const Row& row : table.Entries()) take(row);
}

}  // namespace

Goods::Goods(const std::string& contentFolder) {
  Read(contentFolder, "Weapon", [this](const Row& row) {
    weapons.push_back({row.Text("ITEMCODE"), uint16_t(row.Int("CID")), row.Int("GROUP"), row.Int("SLOT"),
                       row.Text("NAME"), row.Int("DAMAGE"), row.Int("firing_rate")});
  });
  Read(contentFolder, "Equipitems", [this](const Row& row) {
    costumes.push_back({row.Text("ITEMCODE"), row.Int("CID")});
  });
  Read(contentFolder, "Force", [this](const Row& row) {
    forces.push_back({uint16_t(row.Int("DEFINEID")), uint16_t(row.Int("UNIQUEID"))});
  });
  Read(contentFolder, "EmblemList", [this](const Row& row) { emblems.push_back(row.Int("ID")); });
  Read(contentFolder, "TitleList", [this](const Row& row) { titles.push_back(row.Int("ID")); });
  Read(contentFolder, "Webitems", [this](const Row& row) { webItems.push_back(uint32_t(row.Int("CID"))); });
}

const Weapon* Goods::FindWeapon(const std::string& code) const { return FindBy(weapons, &Weapon::code, code); }

const Weapon* Goods::FindNamedWeapon(const std::string& name) const { return FindBy(weapons, &Weapon::name, name); }

const Costume* Goods::FindCostume(const std::string& code) const { return FindBy(costumes, &Costume::code, code); }

}  // namespace localserver
