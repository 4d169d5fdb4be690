#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/ui_base.h"
#include "messages/events.h"
#include "messages/offers.h"

// A day of a calendar with its reward: taken, waiting for the player, or still to come.
struct AttendanceItem : UIBase {
  Ref<Label> nameText;
  Maybe<Label> receiveDayText;  // the day, as a number or as a picture
  Maybe<Image> dayImage;
  Ref<Image> itemImage;
  Ref<Object> receiveOK, todayItem;
  Ref<Button> receiveButton;
  XQ_ATTENDANCE_INFO info;
  XQ_EVENTATTENDANCE_INFO eventAttendanceInfo;
  std::string itemName;

  void Init(const XQ_ATTENDANCE_INFO& day, int attendCount, bool attendToday);  // of the month
  void OnClick_Receive();
  static bool Waits(const XQ_EVENTATTENDANCE_INFO& day);
  void ExchangeEventInit(const XQ_EVENTATTENDANCE_INFO& day, bool& todayIsMarked);  // of the season
  void OnClick_ReceiveXMas();
  void ReceiveSetting();

 private:
  void Mark(bool received, bool waits);
};
