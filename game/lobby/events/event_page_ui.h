#pragma once
#include "game/common/ui/rows.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/events/attendance_item.h"
#include "game/lobby/events/daily_missions.h"
#include "game/lobby/events/supply_box_page.h"

// One of today's missions.
struct Item_DailtMission : Component {
  Ref<Label> MissionText, rewardName, ProgressCount, ButtonText;
  Ref<Image> MissionProgress, rewardImage;
  Ref<Object> clearButton, taken;
  std::array<Ref<Object>, 3> kinds;  // icons for what the mission counts

  void Set(const IngameMission& mission);
  void TouchButton();

 private:
  IngameMission shown;
};

// Daily rewards, the supply box, missions and coupons.
struct Lobby_EventPageUI : UIBase {
  enum Page { Attendance, SupplyBox, Missions, Coupon };
  std::array<Ref<Object>, 4> pages, selects;
  std::array<Ref<Label>, 4> selectText;
  Ref<Object> boxWaits;
  void OnOpen() override;
  void Frame() override;
  bool CloseInner() override { return supplyBox->AnswerBackKey(); }
  void OnClose() override;
  void OnClick_PageSelect(int num);
  void PageSetting(int num);

  std::array<Ref<Object>, 1> content;  // parent of the days
  Prototype<AttendanceItem> attendanceItem;
  Ref<Label> eventRemainingWork;
  Ref<ScrollBar> attendanceScroll;
  void Get_Attendance_Info(const AttendanceInfoAck& month);
  void ReceiveAttendance(const AttendanceItem& day);
  void Get_Item(int attendCount);         // the day's reward was granted
  void Get_Reward(uint32_t increaseday);  // the same, with its duration in days

  Ref<SupplyBoxPage> supplyBox;

  std::array<Ref<Item_DailtMission>, 8> DailtMission_Items;
  Ref<Object> missionClearNoticeObj, missionCompleteObj, bonusBox, bonusWaits;
  Ref<Label> bonusText;
  Ref<Button> missionCompleteBtn;
  void ShowMissions();
  void OnClick_MissionClear();

  std::array<Ref<InputField>, 2> couponInputField;  // above the calendar, and on the coupon page
  void OnClick_UseCoupon(bool isAttendance);

 private:
  void ShowRemaining(int attendCount);
  Routine AttendancePageSetting();
  Routine OpenMissions();
  Rows<AttendanceItem> attendanceObjList;
  int64_t attendanceReward_size = 0, nowRewardDay = 0;
  XQ_ATTENDANCE_INFO chosen;  // the day claimed last
  std::string selectAttendanceItem;
};
