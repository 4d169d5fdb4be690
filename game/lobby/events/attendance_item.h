#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"
#include "messages/events.h"
#include "messages/offers.h"

// A day in a calendar, with a reward that was received, can be claimed, or is still to come.
struct AttendanceItem : UIBase {
  Ref<Label> nameText;
  OptionalRef<Label> receiveDayText;  // the day as a number, or as a picture
  OptionalRef<Image> dayImage;
  Ref<Image> itemImage;
  Ref<Object> receiveOK, todayItem;
  Ref<Button> receiveButton;
  XQ_ATTENDANCE_INFO info;
  XQ_EVENTATTENDANCE_INFO eventAttendanceInfo;
  std::string itemName;

  void Init(const XQ_ATTENDANCE_INFO& day, int attendCount, bool attendToday);  // in the monthly calendar
  void OnClick_Receive();
  static bool CanClaim(const XQ_EVENTATTENDANCE_INFO& day);
  void ExchangeEventInit(const XQ_EVENTATTENDANCE_INFO& day, bool& todayIsMarked);  // in the seasonal event
  void OnClick_ReceiveXMas();
  void ReceiveSetting();

 private:
  void Mark(bool received, bool canClaim);
};
