#include <gtest/gtest.h>

#include "game/lobby/possessions/grants.h"

TEST(Possessions, AGiftUpdatesAnExistingItem) {
  auto& user = UserInfo::MutableUser();
  user.Init();
  const struct {
    Durability how;
    int existing, added;
  } items[] = {{Durability::Full, 10000, 10000}, {Durability::Kept, 70, 10000}, {Durability::KeptOrNone, 70, 0}};
  for (int serial = 1; auto& [how, existing, added] : items) {
    user.xq_item[serial] = {.iasn = serial, .itemcode = "A0111", .duration = 70, .timeleft = 3};
    const XQ_ITEM item = GrantItem(serial, "A0180", 65536 + 5, how);
    EXPECT_EQ(item.itemcode, "A0111") << "the item keeps its type";
    EXPECT_EQ(item.timeleft, 5);
    EXPECT_EQ(item.duration, existing) << serial;
    EXPECT_EQ(GrantItem(100 + serial, "A0180", 5, how).duration, added) << serial;
    ++serial;
  }

  GrantWebItem(1036, 7);
  EXPECT_EQ(GrantWebItem(1036, 30).item_count, 1) << "timed items aren't counted";
  EXPECT_EQ(GrantWebItem(1036, 30).item_timeleft, 30u);
  for (int i = 0; i < 300; ++i) GrantCountedItem(1029);
  EXPECT_EQ(user.xq_webitem.Find(1029)->item_count, 255) << "the count must not overflow";
  GrantWebItem(1033, 7);
  EXPECT_EQ(GrantCountedItem(1033, 20).item_timeleft, 7u);
}
