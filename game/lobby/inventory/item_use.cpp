#include "game/lobby/inventory/item_use.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/text/formatting.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/platform/analytics.h"
#include "game/common/scenes/util.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/common/shop_target.h"
#include "game/lobby/inventory/inventory_ui.h"
#include "game/lobby/inventory/texts.h"
#include "game/lobby/people/nickname_popup.h"
#include "game/lobby/rewards/reward_popup.h"
#include "messages/inventory.h"
#include "messages/lobby.h"
#include "messages/mail.h"
#include "messages/shop.h"
#include "messages/sign_in.h"
#include "messages/web_item.h"

COMPONENT(Popup_ItemUse, UIBase, Imagesprite, Name, CountText, countButtonTouch, useButtonTouch)
COMPONENT(Popup_ColorCodeName, UIBase, ColorBox, UserName, SelectColor, TouchColorButton, TouchOK)

using UserInfo::User;

namespace {
// Items with a limited time are not used up.
void UseUp(uint32_t code) {
  XQ_WEBITEM_DATA* item = UserInfo::MutableUser().xq_webitem.Find(code);
  if (!item || item->item_timeleft < permanentDays) return;
  if (item->item_count > 1) --item->item_count;
  else UserInfo::MutableUser().xq_webitem.Remove(code);
}
void Apply(uint32_t code, const std::string& value) {
  if (code == WebItem::NameChange) {
    UserInfo::MutableUser().nick = value;
    UIManager::CloseUI<Popup_Create_Nickname>();
    OpenTextUI(Texts::changeNickname, Texts::nicknameChanged);
  } else {
    UserInfo::MutableUser().color_codename = value;
    UIManager::CloseUI<Popup_ColorCodeName>();
    OpenTextUI(Texts::nameColour, Texts::nameColourChanged);
  }
}

// Shows what was in a box; a handler has already put it into the record. If the player owned the item before, only the
// added days count.
void ShowPrize(const BuyArmsAck::Item& prize, const OrderedMap<int, XQ_ITEM>& before) {
  const XQ_ITEM* old = before.Find(prize.serial);
  const int days = old && prize.timeleft < permanentDays ? prize.timeleft - old->timeleft : prize.timeleft;
  UIManager::ShowUI<Popup_RewardResultMessageUI>()->Init_OpenRandomBox(prize.code, days);
}

// Adds the money from a coupon, or from a box if the player owns everything that it could contain. The money itself
// arrives in separate messages.
std::string WithMoney(std::string words, int64_t sp, int64_t cash) {
  for (auto [money, unit] : {std::pair(sp, " SP"), std::pair(cash, " CP")})
    if (money > 0)
      words += "\n" + UIUtil::GetLanguageText(Texts::received, {UIBase::GetMoneyToString(int(money)) + unit});
  return words;
}

// The shop doesn't sell a daily package while it is active.
void UpdatePackage(uint32_t code) {
  const auto offer = CSVManager::Instance().Find(CSVList::ItemShopList, "CID", std::to_string(code));
  if (offer && offer->Int("ITEMTYPE") == int(eItemItemType::Package))
    Send(PlatformCheckExistMonthPackageReq{offer->Int("ITEMID")});
}

// One request for each item, sent after the reply to the previous one. The contents of a box also count as a reply.
Routine UseItem(uint32_t code, std::string value, int times) {
  const bool changes = code == WebItem::NameChange || code == WebItem::NameColour;
  const int64_t sp = User().salary, cash = User().cash;
  for (; times > 0; --times) {
    const OrderedMap<int, XQ_ITEM> before = User().xq_item;
    Expected reply(SetItemAttributeAck::id, BuyArmsAck::id);
    Send(SetItemAttributeReq{uint16_t(code), value});
    if (!co_await WaitPastTimeout([&] { return bool(reply); })) co_return;
    const auto prize = reply.As<BuyArmsAck>();
    const bool isUsed =
        prize ? prize->result == Purchase::Done : reply.As<SetItemAttributeAck>()->result == SetItemAttributeAck::Done;
    if (!isUsed) co_return OpenTextUI(Texts::useItem, Texts::notUsed);
    UseUp(code);
    RefreshInventory();
    if (auto popup = UIManager::GetOpen<Popup_ItemUse>(); popup && popup->IsAbout(code)) popup->SubtractionCout();
    if (prize) co_return ShowPrize(prize->item, before);
  }
  if (changes) co_return Apply(code, value);
  Send(PlatformMailCheckReq{});  // a package's gifts arrive by mail
  UpdatePackage(code);
  OpenTextUI(Texts::useItem, WithMoney(GetText(Texts::used), User().salary - sp, User().cash - cash));
}
void ReportCoupon(const XQ_WEBITEM_DATA& item) {
  const std::string name = UpperCase(Possession::Of(item).Name());
  const auto contains = [&](const char* word) { return name.find(word) != name.npos; };
  if (contains("COUPON") && (contains("CASH") || contains("SP"))) Analytics::LogEvent("g_gain_credits");
}
void Request(uint32_t code, const std::string& value, int times = 1) {
  RunOnceInLobby(fmt::format("use {} {}", code, value), UseItem(code, value, times));
}
}  // namespace

void ItemUse::Use(uint32_t code) {
  constexpr int opensAtOnce = 7;
  const auto row = CSVManager::Instance().Find(CSVList::Webitems, "CID", std::to_string(code));
  if (!row || row->Text("USEABLE") != "1") return OpenTextUI(Texts::useItem, Texts::notHere);
  const XQ_WEBITEM_DATA* item = User().xq_webitem.Find(code);
  if (!item || item->item_count == 0) return;
  const int kind = row->Int("PARAM1");
  if (kind == opensAtOnce) ReportCoupon(*item);
  if (code == WebItem::NameChange)
    UIManager::OpenUI<Popup_Create_Nickname>([](const std::string& to) { ItemUse::Change(WebItem::NameChange, to); });
  else if (code == WebItem::NameColour) UIManager::OpenUI<Popup_ColorCodeName>();
  else if (item->item_count == 1 || kind == opensAtOnce) Request(code, "1");
  else UIManager::OpenUI<Popup_ItemUse>(code);
}
void ItemUse::Change(uint16_t code, const std::string& to) { Request(code, to); }

// ---- choosing how many

void Popup_ItemUse::OnOpen(uint32_t code) {
  const XQ_WEBITEM_DATA& item = *User().xq_webitem.Find(code);
  itemCode = code;
  Name->SetText(Possession::Of(item).ShownName());
  ShowPicture(*Imagesprite, Possession::Of(item).GetPicture());
  SetCount(1);
}
void Popup_ItemUse::SetCount(int to) {
  const XQ_WEBITEM_DATA* item = User().xq_webitem.Find(itemCode);
  useCount = std::clamp(to, 0, item ? int(item->item_count) : 0);
  CountText->SetText(std::to_string(useCount));
}
void Popup_ItemUse::countButtonTouch(bool isAdd) { SetCount(useCount + (isAdd ? 1 : -1)); }
void Popup_ItemUse::useButtonTouch() {
  if (useCount > 0) Request(itemCode, "1", useCount);
  else OnClose();
}
void Popup_ItemUse::SubtractionCout() {
  SetCount(useCount - 1);
  if (useCount == 0) OnClose();
}

// ---- nickname colour

void Popup_ColorCodeName::OnOpen() {
  CSVManager& tables = CSVManager::Instance();
  for (size_t row = 0; row < ColorBox.size(); ++row) {
    const auto colour = tables.GetStringItem(CSVList::Colors, int(row), "ColorValue");
    Show(ColorBox[row]->object().Parent(), bool(colour));
    if (colour) ColorBox[row]->SetColour(returnColor(*colour));
  }
  UserName->SetText(User().nick);
  size_t chosen = ColorBox.size() - 1;
  while (chosen > 0 && User().color_codename != std::to_string(chosen)) --chosen;
  TouchColorButton(int(chosen));
}
void Popup_ColorCodeName::TouchColorButton(int num) {
  selectNum = num;
  UserName->SetColour(ColorBox[size_t(num)]->colour);
  SelectColor->SetParent(&ColorBox[size_t(num)]->object());
  SelectColor->SetLocalPosition({0, 0, 0});
}
void Popup_ColorCodeName::TouchOK() { ItemUse::Change(WebItem::NameColour, std::to_string(selectNum)); }
