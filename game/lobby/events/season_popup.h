#pragma once
#include "game/ground/data/csv_manager.h"
#include "game/ground/ui/rows.h"
#include "game/ground/ui/ui_manager.h"
#include "game/lobby/events/attendance_item.h"
#include "game/lobby/events/texts.h"

// Something to have for event coins.
struct EVENTEXCHANGEITEM_INFO : Component {
  Ref<Label> title, price;
  Ref<Image> picture;
  Ref<Object> socksBtnDisable, itemBuyComplete;
  Ref<Button> socksBtns;
  int socksBuyAmount = 0, itemID = 0;

  void Init(const CsvTable::Row& offer);
  void OnClick_Buy();
};

// The event of the season: a reward for every day, and things for the coins that it brings.
struct Popup_ExchangeEvent : UIBase {
  std::array<Ref<Object>, 2> pages, selects;
  std::array<Ref<Object>, 1> content;  // the days
  Prototype<AttendanceItem> attendanceItem;
  std::vector<Ref<Image>> coinTextImg;
  Ref<Object> goods;
  Prototype<EVENTEXCHANGEITEM_INFO> exchangeItem;
  Rows<EVENTEXCHANGEITEM_INFO> socksItem_Info;

  void OnCreate() override;
  void OnOpen() override;
  void OnClick_PageChange(int pageNum);
  void OnClick_Close();

  static inline std::vector<XQ_EVENTATTENDANCE_INFO> days;  // as the server has told them
  static bool DayWaits();                                   // for the player
  void AttendanceInit();
  void ReceiveToday();
  void Event_Attendence_Reward_ACK(int item);

  void Exchange_Object_Info_ACK(int coins);
  void Buy(EVENTEXCHANGEITEM_INFO& offer);
  void ShowExchanged();  // what he wanted is his
  void ExchageComplete(const std::vector<int32_t>& items);

 private:
  Rows<AttendanceItem> attendanceObjList;
  int mySocksAmount = 0;
  Ref<EVENTEXCHANGEITEM_INFO> wanted;
};

// So many of something gained.
struct Popup_EventItemGet : UIBase {
  Ref<Label> itemText;
  int TextLanguageNum = Texts::eventCoins;
  void Init(int count);
};
