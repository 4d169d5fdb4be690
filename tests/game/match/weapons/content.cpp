#include <gtest/gtest.h>

#include "engine/core/world.h"
#include "engine/render/models/renderer.h"
#include "engine/render/pictures/picture.h"
#include "game/common/data/csv_manager.h"
#include "game/match/weapons/weapon.h"

namespace {
constexpr size_t mostTriangles = 2000;  // of a weapon at the highest level of detail

struct WeaponContent : testing::Test {
  void SetUp() override {
    Log::Quiet(true);
    Content::Open(CONTENT_FOLDER);
    CSVManager::Instance().ReadAllCsv();
  }
  void TearDown() override {
    for (Object* o : made) World::Destroy(o);
    World::Frame(0);
    for (const std::string& error : ContentErrors::All()) ADD_FAILURE() << error;
  }
  Object* Make(const std::string& path) {
    const auto source = Template::Load(path);
    if (!source) {
      ADD_FAILURE() << "no template " << path;
      return nullptr;
    }
    return made.emplace_back(source->MakeDetached());
  }
  std::vector<Object*> made;
};

void ExpectPicture(const std::string& path) { EXPECT_TRUE(AssetCache::Load<Picture>("Images/" + path)) << path; }

void ExpectModel(Object& weapon, const std::string& name) {
  const auto shape = weapon.Find("Shape");
  ASSERT_TRUE(shape && shape->Get<ModelRenderer>()->model) << name;
  const Model& model = *shape->Get<ModelRenderer>()->model;
  EXPECT_LE(model.levels[Model::Near].indices.size() / 3, mostTriangles) << name;
}

}  // namespace

TEST_F(WeaponContent, EachWeaponHasItsModelsAndPictures) {
  const CsvTable& table = *CSVManager::Instance().Table(CSVList::Weapon);
  for (size_t i = 0; i < table.Rows(); ++i) {
    const auto row = table.At(i);
    const std::string name = row.Text("NAME");
    const int slot = row.Int("SLOT");
    if (name.empty()) continue;  // the empty row after the last line break
    ExpectPicture("Ingame/Ingame_" + row.Text("BASE"));
    if (slot < 0) continue;  // only provides the outline of an empty slot
    ExpectPicture("Shop/Weapon/" + name);

    Object* third = Make("Weapon/" + name);
    Object* first = Make("Weapon/" + name + "_1");
    if (!third || !first) continue;
    for (Object* one : {third, first}) {
      const auto weapon = one->Get<Weapon>();
      EXPECT_TRUE(weapon && weapon->WeaponType != Weapon::Kind::None) << name;
    }
    ExpectModel(*third, name);
    ExpectModel(*first, name);
    if (slot == 3)
      if (Object* thrown = Make("Pooling/" + name)) ExpectModel(*thrown, name);
    if (slot < 2) EXPECT_TRUE(third->Find("flame") && first->Find("flame")) << name;
  }
}
