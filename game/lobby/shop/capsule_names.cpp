#include "game/lobby/shop/capsule_names.h"

#include "game/common/data/csv_manager.h"
#include "game/common/data/language.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/ui_base.h"
#include "game/lobby/rewards/texts.h"
#include "game/lobby/shop/texts.h"

static std::string Cell(const char* keyColumn, const std::string& key, const char* column) {
  return TableText(CSVList::CapsuleShopList, keyColumn, key, column);
}

std::string MachineName(uint16_t machine) {
  const std::string name = Cell("MACHIN_NO", std::to_string(machine), "NAME");
  return name.empty() ? "NoName" : name;
}
int CapsulesIn(const CAPSULE_INFO& machine) {
  int all = 0;
  for (const SUB_CAPSULE_INFO& prize : machine.sub_capsule_info) all += prize.count;
  return all;
}

static Prize Find(const char* column, const std::string& key, bool isWeapon, int days) {
  const bool isGreat = isWeapon && Cell(column, key, "MAIN") == "1";
  return {Cell(column, key, "NAME"), isWeapon, days,
          isGreat    ? CapsuleBox::Great
          : isWeapon ? CapsuleBox::Weapon
                     : CapsuleBox::Thing};
}
Prize Prize::Of(const SUB_CAPSULE_INFO& prize) {
  return Find("CID", std::to_string(prize.cid), prize.IsWeapon(), prize.day < permanentDays ? prize.day : 0);
}
Prize Prize::Of(const CAPSULE_RESULT_INFO& won) {
  return std::visit(
      [](const auto& prize) {
        if constexpr (requires { prize.item_code; }) return Find("ITEMCODE", prize.item_code, true, prize.item_AddDay);
        else if constexpr (requires { prize.web_ID; }) return Find("CID", std::to_string(prize.web_ID), false, 0);
        else return Prize{};
      },
      won.prize);
}
Asset<Picture> Prize::GetPicture() const { return UIBase::GetShopImage(isWeapon ? "Weapon" : "Item", name, true); }
std::string Prize::Description() const {
  const std::string period =
      !isWeapon ? ""
      : days < 1 || days > 30
          ? " " + GetText(Texts::permanent)
          : " " + UIUtil::GetLanguageText(days == 1 ? Texts::forOneDay : Texts::forDays, {std::to_string(days)});
  return name + period + (instead.empty() ? "" : "\n" + instead);
}
