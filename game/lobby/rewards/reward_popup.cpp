#include "game/lobby/rewards/reward_popup.h"

#include <fmt/format.h>

#include "engine/text/tags.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/language.h"
#include "game/common/data/text_formats.h"
#include "game/lobby/rewards/sp_instead.h"
#include "game/lobby/rewards/texts.h"

COMPONENT(Popup_RewardResultMessageUI, UIBase, title, rewardText, ItemBG, itemImage, itemText)

static Asset<Picture> PictureOf(CSVList table, const char* keyColumn, const std::string& key) {
  return UIBase::GetShopImage(TableText(table, keyColumn, key, "IMAGE_TYPE"),
                              TableText(table, keyColumn, key, "IMAGE_LOAD_NAME"), true);
}

void Popup_RewardResultMessageUI::Show(Title from, Caption caption) {
  ShowOnly(title, from);
  ShowOnly(rewardText, caption);
}
void Popup_RewardResultMessageUI::ShowGrade(Grade grade) { ShowOnly(ItemBG, grade); }
void Popup_RewardResultMessageUI::SetText(Grade grade, const std::string& words) {
  const char* colours[] = {"#ffffff", "#ffffff", "#00fffc", "#fff700"};
  const std::string instead = SpInsteadText(TakeSpInstead());
  itemText->SetText(fmt::format("<color={}>{}</color>{}{}", colours[grade], EscapeTags(GroupDigits(words)),
                                instead.empty() ? "" : "\n", instead));
}

void Popup_RewardResultMessageUI::Init(const std::string& itemName, uint32_t increaseday) {
  Show(Reward, InMailbox);
  ShowGrade(Plain);
  SetText(Plain, itemName + " " + (increaseday >= permanentDays ? "x1" : DaysText(increaseday)));
}
void Popup_RewardResultMessageUI::Init(const std::string& itemName, int itemID) {
  Init_Season(PictureOf(CSVList::AttendanceItem, "ITEMID", std::to_string(itemID)), itemName, false);
}
void Popup_RewardResultMessageUI::Init(const XQ_ITEM& item, uint32_t increaseday) {
  Show(SupplyBox, Received);
  const std::string name = TableText(CSVList::SupplyBox, "ITEMCODE", item.itemcode, "IMAGE_LOAD_NAME");
  const Grade grade = increaseday >= permanentDays ? Best : increaseday == 7 ? Rare : Normal;
  if (grade != Normal || increaseday == 1) ShowGrade(grade);
  SetText(grade, name + " " + (grade == Best ? GetText(Texts::permanent) : DaysText(increaseday)));
  ShowPicture(*itemImage, PictureOf(CSVList::SupplyBox, "ITEMCODE", item.itemcode));
}
void Popup_RewardResultMessageUI::Init_WebItem(const XQ_WEBITEM_DATA& item, uint32_t increaseday, bool isCount) {
  Show(SupplyBox, Received);
  const std::string code = std::to_string(item.item_code);
  const std::string rating = TableText(CSVList::SupplyBox, "CID", code, "RATING");
  const bool shortest = rating == "R" && increaseday == 1;  // shorter than the table says
  ShowGrade(rating == "U" ? Best : rating == "N" || shortest ? Normal : rating == "R" ? Rare : Plain);
  const std::string name = shortest ? TableText(CSVList::SupplyBox, "CID", code, "IMAGE_LOAD_NAME") + "(1)"
                                    : TableText(CSVList::SupplyBox, "CID", code, "NAME");
  SetText(Plain, isCount ? name : name + " ");
  ShowPicture(*itemImage, PictureOf(CSVList::SupplyBox, "CID", code));
}
void Popup_RewardResultMessageUI::Init_DailyMission(const std::string& itemName, int itemID) {
  Init_Season(PictureOf(CSVList::DailyMission, "ITEMID", std::to_string(itemID)), itemName, false);
}
void Popup_RewardResultMessageUI::Init_BattlePassReward(const std::string& loadImageName, const std::string& itemName,
                                                        bool byMail) {
  Show(Reward, byMail ? InMailbox : Received);
  ShowGrade(Plain);
  SetText(Plain, itemName);
  ShowPicture(*itemImage, GetGoodsImage(loadImageName));
}
void Popup_RewardResultMessageUI::Init_Season(Asset<Picture> picture, const std::string& itemName, bool isExchanged) {
  Show(Reward, isExchanged ? Exchanged : InMailbox);
  ShowGrade(Plain);
  SetText(Plain, itemName);
  ShowPicture(*itemImage, picture);
}
void Popup_RewardResultMessageUI::Init_OpenRandomBox(const std::string& itemCode, int timeleft) {
  Show(RandomBox, Received);
  std::optional<std::string> name;
  for (CSVList table : {CSVList::Weapon, CSVList::CharacterShopList, CSVList::Equipitems, CSVList::ItemShopList})
    if (!name) name = CSVManager::Instance().GetStringItem(table, "ITEMCODE", itemCode, "NAME");
  if (!name) name = TableText(CSVList::Webitems, "CID", itemCode, "NAME");
  const Grade grade = timeleft >= int(permanentDays) ? Best : timeleft >= 7 ? Rare : Normal;
  ShowGrade(grade);
  SetText(grade, *name + " " + (grade == Best ? GetText(Texts::permanent) : DaysText(uint32_t(timeleft))));
  ShowPicture(*itemImage, GetGoodsImage(*name));
}
