#include "game/lobby/mail/mail_names.h"

#include "game/common/data/csv_manager.h"
#include "game/lobby/mail/texts.h"
#include "messages/numbers.h"

static std::string FromTables(int title, const std::string& id) {
  using enum CSVManager::CSVList;
  const auto find = [&](std::initializer_list<CSVList> where, const char* column, const char* key = "ITEMID") {
    for (CSVList table : where)
      if (auto name = CSVManager::Instance().GetStringItem(table, key, id, column); name && !name->empty())
        return *name;
    return std::string();
  };
  if (title == Texts::fromAttendance) return find({AttendanceItem, XMasAttendanceItem}, "ITEM_NAME");
  if (title == Texts::fromMissions) return find({DailyMission}, "ITEM_NAME");
  std::string name = find({Webitems, WeaponShopList}, "NAME");
  const bool isPresent = title == Texts::fromEvent || title == Texts::fromTeam;
  if (name.empty() && !isPresent) name = find({CapsuleShopList}, "NAME");
  if (!name.empty()) return name;
  name = find({CashShopList}, "NAME");
  if (isPresent) return name.empty() ? name : name + " (7)";
  if (const std::string days = find({CashShopList}, "DURATION"); !days.empty()) return name + "( " + days + " )";
  return name.empty() ? find({Weapon}, "NAME", "ITEMCODE2") : name;
}
// The message may be more specific: "Petrel (7 Days)".
std::string NameOf(const XQ_MAILBOX& mail) {
  if (!mail.message.empty() && PictureOfGift(mail.message)) return mail.message;
  return FromTables(ReadNumber<int>(mail.title).value_or(0), std::to_string(mail.item_id));
}

Asset<Picture> PictureOfGift(std::string name) {
  name = name.substr(0, name.find(" ("));  // without the days
  if (const size_t times = name.rfind(" x"); times != name.npos && ReadNumber<int>(name.substr(times + 2)))
    name.resize(times);
  if (auto picture = UIBase::GetGoodsImage(name)) return picture;
  const size_t number = name.find(' ');
  if (number == name.npos || !ReadNumber<int>(name.substr(0, number))) return nullptr;
  const std::string what = name.substr(number);  // one picture for all amounts of a currency
  return UIBase::GetShopImage("Item", what == " SP" ? "5000 SP" : "1" + what.substr(0, what.rfind('s')), true);
}
