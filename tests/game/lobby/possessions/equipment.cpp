#include "game/lobby/possessions/equipment.h"

#include <gtest/gtest.h>

#include "game/common/data/csv_manager.h"
#include "game/lobby/possessions/bonuses.h"
#include "game/lobby/shop/item_details.h"

using UserInfo::User;

namespace {
struct Equipping : testing::Test {
  Equipping() {
    Content::Open(CONTENT_FOLDER);
    TLanguageManager::Init();
    TLanguageManager::ChangeLanguage(TLanguageManager::Language::English);
    UserInfo::MutableUser().Init();
    UserInfo::MutableUser().xq_ware.resize(2);
    UserInfo::MutableUser().fg_usn = 1;
    UserInfo::MutableUser().xq_character = {{.ig_usn = 1, .army = 1}};
  }
  int Own(const char* code, int duration = 10000) {
    const int serial = int(User().xq_item.Size()) + 10;
    UserInfo::MutableUser().xq_item[serial] = {.iasn = serial, .itemcode = code, .duration = duration};
    return serial;
  }
  std::string Worn() {
    std::string codes;
    for (int64_t worn : User().xq_character[0].equip_status)
      if (worn) codes += User().xq_item.Find(int(worn))->itemcode + " ";
    return codes;
  }
};
}  // namespace

TEST_F(Equipping, NamesTheSetOfAWeaponInThePlayersLanguage) {
  const int tern = Own("A0150");
  UserInfo::MutableUser().xq_ware[1].iware[XQ_WARE::Main] = tern;
  const auto state = [&] { return ItemDetails::Of(Possession::Of(*User().xq_item.Find(tern))).state; };
  EXPECT_EQ(state(), "Type - B");
  TLanguageManager::ChangeLanguage(TLanguageManager::Language::Thai);
  EXPECT_EQ(state(), "ชุด B");
  TLanguageManager::ChangeLanguage(TLanguageManager::Language::English);
}

TEST_F(Equipping, PutsAWeaponIntoOneSetAndThrowablesIntoAll) {
  const int tern = Own("A0150"), worn = Own("A0111", 0), sniper = Own("A0210"), frag = Own("A0250"),
            coconut = Own("A0251"), unknown = Own("A9999");
  using enum XQ_WARE::Slot;
  const struct {
    int weapon;
    size_t set;
    bool forSnipers;
    const char* says;
    XQ_WARE::Slot place;
    std::array<int, 2> then;  // expected in that slot of each set
  } taps[] = {
      {worn, 0, false, "This weapon is worn out. Please repair it first.", Main, {0, 0}},
      {unknown, 0, false, "", Main, {0, 0}},
      {tern, 0, true, "This weapon cannot be used in sniper mode.", Main, {0, 0}},
      {tern, 0, false, "", Main, {tern, 0}},
      {tern, 1, false, "This weapon is already in set A.", Main, {tern, 0}},
      {sniper, 1, true, "", Main, {tern, sniper}},
      {tern, 0, true, "", Main, {0, sniper}},
      {frag, 1, false, "", Grenade, {frag, frag}},
      {coconut, 0, false, "", Grenade, {coconut, coconut}},
      {coconut, 1, false, "", Grenade, {0, 0}},
      {tern, 7, false, "", Main, {0, sniper}},
  };
  for (auto& tap : taps) {
    SCOPED_TRACE(&tap - taps);
    const auto refusal = Equipment::Arm(tap.weapon, tap.set, tap.forSnipers);
    EXPECT_EQ(refusal ? refusal->text.value : "", tap.says);
    for (size_t set = 0; set < 2; ++set) EXPECT_EQ(User().xq_ware[set].iware[tap.place], tap.then[set]) << set;
  }
  UserInfo::MutableUser().xq_ware[0].iware[Main] = UserInfo::MutableUser().xq_ware[1].iware[Main] = tern;
  EXPECT_FALSE(Equipment::Arm(tern, 1, false)) << "a weapon can be removed from one set even if it is in another";
  EXPECT_EQ(User().xq_ware[1].iware[Main], 0);
}

TEST_F(Equipping, WearsOnePieceOnEachPartAndNoShoesUnderLongTrousers) {
  const int cap = Own("B2001"), hat = Own("B2002"), boots = Own("B2034"), ranger = Own("B2030");
  auto& entries = UserInfo::MutableUser().xq_character[0].equip_status;
  entries[3] = (int64_t(7) << 32) + hat;
  const std::pair<int, const char*> taps[] = {{cap, "B2001 "},          {boots, "B2034 B2001 "},
                                              {ranger, "B2030 B2001 "}, {boots, "B2034 B2001 "},
                                              {cap, "B2034 "},          {boots, ""}};
  for (auto& [piece, then] : taps) {
    Equipment::Wear(piece);
    EXPECT_EQ(Worn(), then) << &then - &taps[0].second;
  }
  entries.fill(hat);
  Equipment::Wear(boots);
  EXPECT_FALSE(Equipment::Wears(boots)) << "there is no free slot";
}

TEST_F(Equipping, OppositeBonusesCancelOut) {
  const std::vector<std::string> shoesVestAndTrousers = {"B2033", "B2016", "B2028"};  // 0.15 - 0.1 - 0.05
  EXPECT_EQ(BonusText(Bonuses::Of(shoesVestAndTrousers).speed, ""), "+ 0");
}
