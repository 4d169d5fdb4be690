#pragma once
#include "game/common/data/csv_manager.h"
#include "game/common/ui/rows.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/events/attendance_item.h"
#include "game/lobby/events/texts.h"

// An item that costs event coins.
struct EVENTEXCHANGEITEM_INFO : Component {
  Ref<Label> title, price;
  Ref<Image> picture;
  Ref<Object> socksBtnDisable, itemBuyComplete;
  Ref<Button> socksBtns;
  int socksBuyAmount = 0, itemID = 0;

  void Init(const CsvTable::Row& offer);
  void OnClick_Buy();
};

// The seasonal event: a reward for every day, and items in exchange for event coins.
struct Popup_ExchangeEvent : UIBase {
  std::array<Ref<Object>, 2> pages, selects;
  std::array<Ref<Object>, 1> content;  // parent of the days
  Prototype<AttendanceItem> attendanceItem;
  std::vector<Ref<Image>> coinTextImg;
  Ref<Object> goods;
  Prototype<EVENTEXCHANGEITEM_INFO> exchangeItem;
  Rows<EVENTEXCHANGEITEM_INFO> socksItem_Info;
  Ref<Object> checkOn;

  void OnCreate() override;
  void OnOpen() override;
  static bool CheckOpen();  // true if the player has cleared "Don't show again today", which is checked at first
  void OnClick_PageChange(int pageNum);
  void OnClick_PopupOffButton();
  void OnClick_Close();

  static inline std::vector<XQ_EVENTATTENDANCE_INFO> days;  // as last sent by the server
  static bool CanClaimToday();                              // the player can claim a reward today
  void AttendanceInit();
  void ReceiveToday();
  void Event_Attendence_Reward_ACK(int item);

  void Exchange_Object_Info_ACK(int coins);
  void Buy(EVENTEXCHANGEITEM_INFO& offer);
  void ShowExchanged();  // after a successful exchange
  void ExchageComplete(const std::vector<int32_t>& items);

 private:
  Rows<AttendanceItem> attendanceObjList;
  int mySocksAmount = 0;
  Ref<EVENTEXCHANGEITEM_INFO> wanted;
  bool boxCheck = true;  // false = "Don't show again today" is checked
};

// Shows how many of an item the player has gained.
struct Popup_EventItemGet : UIBase {
  Ref<Label> itemText;
  int TextLanguageNum = Texts::eventCoins;
  void Init(int count);
};
