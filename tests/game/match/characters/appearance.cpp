#include <gtest/gtest.h>

#include <set>

#include "engine/animation/animator.h"
#include "engine/app/clock.h"
#include "engine/assets/template.h"
#include "engine/core/screen.h"
#include "engine/render/pictures/picture.h"
#include "engine/render/scene/drawing.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/user_info.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/common/lobby_clothes.h"
#include "game/match/characters/equip_manager.h"
#include "online_game.h"

namespace {
Equip3& Make(const std::string& character) { return *EquipManager::Create(character)->Get<Equip3>(); }

// The visible parts of a character with their models.
using Seen = std::set<std::pair<std::string, const Model*>>;
Seen Of(const Equip3& body) {
  Seen out;
  for (auto& [part, model] : body.SMRs)
    if (model) out.emplace(NameOf(part), model.get());
  return out;
}
std::string Parts(const Equip3& body) {
  std::string out;
  for (auto& [part, model] : Of(body)) out += part + " ";
  return out;
}
size_t Triangles(const Equip3& body, Model::Level level) { return body.Looks->model->levels[level].indices.size() / 3; }

struct Looks : testing::Test {
  void SetUp() override {
    Log::Quiet(true);
    Content::Open(CONTENT_FOLDER);
    CSVManager::Instance().ReadAllCsv();
  }
  void TearDown() override {
    EXPECT_EQ(Faults::All(), std::vector<std::string>());
    World::Reset();
  }
};
constexpr const char* plainOutfit = "Arm_Short Arm_ShortRight Chest Foot FootRight Hand HandRight Head Leg ";
}  // namespace

TEST_F(Looks, EachCharacterHasItsOwnPartsAPictureAndFewTriangles) {
  std::set<const Model*> models;
  const CsvTable& table = *CSVManager::Instance().Table(CSVList::CharacterShopList);
  for (size_t i = 0; i < table.Rows(); ++i) {
    const std::string name = table.At(i).Text("NAME");
    if (table.At(i).Text("ITEMCODE")[0] != 'C') continue;
    Equip3& body = Make(name);
    EquipManager::SetTeam(body, Colour());
    for (auto& [part, model] : Of(body))
      if (std::string_view(plainOutfit).find(part) != std::string::npos) models.insert(model);
    EXPECT_LE(Triangles(body, Model::Near), 3700u) << name;
    EXPECT_LE(Triangles(body, Model::Far), 1000u) << name;
    EXPECT_LE(Triangles(body, Model::Shadow), 550u) << name;
    EXPECT_TRUE(AssetCache::Load<Picture>("Images/Shop/Character/" + name)) << name;
  }
  EXPECT_EQ(models.size(), 16u * 9) << "no two characters share a part";
}

TEST_F(Looks, EachPieceFitsMenAndWomenAndHasAPicture) {
  const CsvTable& table = *CSVManager::Instance().Table(CSVList::Equipitems);
  for (const char* character : {"SAS", "EID"}) {
    Equip3& body = Make(character);
    const Seen plain = Of(body);
    for (size_t i = 0; i < table.Rows(); ++i) {
      const auto row = table.At(i);
      const int kind = row.Int("CHR_ITEM");
      if (row.Text("NAME").empty()) continue;  // the empty row after the last line break
      EquipManager::SetCloth(body, std::array{row.Int("CID")});
      size_t pieces = 0;
      for (auto& one : Of(body)) pieces += !plain.contains(one);
      const bool isSuit = kind == 121 || kind == 122 || kind == 124 || kind == 210 || kind == 254 || kind == 255;
      const bool isPair = kind == 16 || kind == 26 || kind == 27;
      EXPECT_EQ(pieces, isSuit ? 3u : isPair ? 2u : 1u) << character << " in " << row.Text("NAME");
      EXPECT_TRUE(AssetCache::Load<Picture>("Images/Shop/Equipment/" + row.Text("NAME"))) << row.Text("NAME");
    }
  }
}

TEST_F(Looks, ClothesReplaceTheCoveredParts) {
  Equip3& body = Make("SAS");
  const Seen plain = Of(body);
  const struct {
    std::vector<std::string> items;
    std::string parts;
  } cases[] = {
      {{}, plainOutfit},
      {{"", "B9999", "nonsense"}, plainOutfit},
      {{"B2001", "B2011"},
       "Arm_Short Arm_ShortRight Chest Face_Goggle Foot FootRight Hand HandRight Head Head_Upper Leg "},
      {{"B2007"}, "Arm_Short Arm_ShortRight Chest Foot FootRight Hand HandRight Head_Set Leg "},  // a closed helmet
      {{"B2013"}, "Arm_Short Arm_ShortRight Chest Face Foot FootRight Hand HandRight Leg "},
      {{"B2014", "B2030"}, plainOutfit},
  };
  for (auto& [items, parts] : cases) {
    EquipManager::SetCloth(body, items);
    EXPECT_EQ(Parts(body), parts) << (items.empty() ? "nothing" : items[0]);
  }
  const std::vector<std::string> hats = {"B2001", "B2002"};
  EquipManager::SetCloth(body, hats);
  const Seen both = Of(body);
  EquipManager::SetCloth(body, {hats[1]});
  EXPECT_EQ(Of(body), both) << "of two hats the later one is worn";

  EquipManager::SetHead(body, "SASR");
  EXPECT_EQ(Parts(body).find("Head2") != std::string::npos, true) << "long hair";
  EquipManager::SetHead(body, "SAS");
  EXPECT_EQ(Of(body), plain) << "nothing is left of the previous character";
}

TEST_F(Looks, HandsHoldOneWeaponOrAPair) {
  Equip3& body = Make("SDU");
  Animator& animator = *body.object().GetInDescendants<Animator>();
  const size_t without = Object::Count();
  const std::pair<const char*, Weapon::Kind> cases[] = {{"A0110", Weapon::Kind::Rifle},
                                                        {"A0222", Weapon::Kind::DualPistol},
                                                        {"A0245", Weapon::Kind::Katana},
                                                        {"", Weapon::Kind::None}};
  for (auto [code, kind] : cases) {
    EquipManager::SetWeapon(body, code);
    World::Frame(1. / 60);
    EXPECT_EQ(animator.Get("WeaponType"), float(kind)) << code;
    EXPECT_EQ(bool(body.object().Find("Bip01 L Hand")->Find("Left")), kind == Weapon::Kind::DualPistol) << code;
  }
  EXPECT_EQ(Object::Count(), without);
  EXPECT_FALSE(EquipManager::Create("NOBODY"));
}

TEST_F(Looks, TheLobbyShowsTheWeaponOfTheViewedSet) {
  LobbyUserData& user = UserInfo::MutableUser();
  user = {};
  user.xq_item[5] = {.iasn = 5, .itemcode = "A0110", .duration = 10000};
  user.xq_item[6] = {.iasn = 6, .itemcode = "A0220", .duration = 0};  // worn out
  user.xq_ware.resize(3);
  user.xq_ware[0].iware[0] = 5;
  user.xq_ware[1].iware[0] = 6;
  const struct {
    int used, viewed;
    std::string code;
  } cases[] = {{0, 0, "A0110"}, {0, 1, ""}, {0, 2, ""}, {0, 3, ""}, {4, 1, "A0110"}};
  for (auto& [used, viewed, code] : cases) {
    user.weaponType = used;
    user.nowViewWeaponType = viewed;
    EXPECT_EQ(GetLobbyWeapon(), code) << used << " " << viewed;
  }
  user = {};
}

TEST_F(Looks, TheTitleIsNotRedrawnWhileNothingMoves) {
  Screen::SetSize({960, 540});
  World::Frame(0);
  Template::Load("parts/title_set")->Make();
  auto draws = [](double seconds) {
    int count = 0;
    for (double t = 0; t < seconds; t += Clock::step) {
      World::Frame(Clock::step);
      count += Drawing::Frame({.onlyIfChanged = true});
    }
    return count;
  };
  EXPECT_GT(draws(7), 200) << "half of the frames while people move";
  draws(.5);
  EXPECT_EQ(draws(4), 0);
  EXPECT_GT(draws(4), 100) << "they move again";
}

TEST(LobbyLook, TryingOnClothesCanBeUndone) {
  OnlineGame game;
  game.EnterLobby("veteran");
  const auto character = LobbyCharacter::Instance();
  const Ref<Object> body = character->characterObj;
  auto seen = [&] { return Of(*character->characterObj->Get<Equip3>()); };
  const Seen own = seen();
  EXPECT_TRUE(body->Get<Equip3>()->_Weapon);

  for (bool anew : {false, true}) {
    SetLobbyCloth({"B2019", "B2007"});
    SetLobbyWeapon("");
    EXPECT_NE(seen(), own);
    SetLobbyOrigin(anew);
    game.Do("wait 2");
    EXPECT_EQ(seen(), own);
    EXPECT_TRUE(character->characterObj->Get<Equip3>()->_Weapon);
    EXPECT_EQ(bool(body), !anew);
  }
}
