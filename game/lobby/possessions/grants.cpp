#include "game/lobby/possessions/grants.h"

XQ_ITEM& GrantItem(int serial, const std::string& code, uint32_t timeleft, Durability durability) {
  LobbyUserData& user = UserInfo::MutableUser();
  const bool isNew = !user.xq_item.Has(serial);
  XQ_ITEM& item = user.xq_item[serial];
  if (isNew) {
    item.iasn = serial;
    item.itemcode = code;
  }
  if (durability == Durability::Full || (isNew && durability == Durability::Kept)) item.duration = fullDurability;
  item.timeleft = uint16_t(timeleft);
  return item;
}

static XQ_WEBITEM_DATA& Grant(uint32_t code, uint32_t timeleft, bool keepsTime) {
  auto& owned = UserInfo::MutableUser().xq_webitem;
  if (XQ_WEBITEM_DATA* item = owned.Find(code)) {
    if (!keepsTime) item->item_timeleft = timeleft;
    if (timeleft >= permanentDays && item->item_count < 255) ++item->item_count;
    return *item;
  }
  return owned[code] = {.item_code = code, .item_timeleft = timeleft, .item_count = 1};
}
XQ_WEBITEM_DATA& GrantWebItem(uint32_t code, uint32_t timeleft) { return Grant(code, timeleft, false); }
XQ_WEBITEM_DATA& GrantCountedItem(uint32_t code, uint32_t timeleft) { return Grant(code, timeleft, true); }
