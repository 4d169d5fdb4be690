/*
 * Runs the event page with its four tabs: attendance calendar, supply box, missions and coupons.
 * The calendar and coupon tabs switch at once, while the supply box and missions tabs switch only
 * after their data has come from the server. A click on a reward first stores what is being
 * claimed, then sends the request, because the methods that show the result take the item from
 * that stored choice. The calendar and mission rows are filled anew from the latest data rather
 * than edited one by one, except when a claimed day is marked.
 */
#include "game/lobby/events/event_page_ui.h"

#include <fmt/format.h>

#include "engine/text/formatting.h"
#include "game/common/data/calendar.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/text_formats.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/events/texts.h"
#include "game/lobby/rewards/reward_popup.h"

COMPONENT(Item_DailtMission, Component, MissionText, rewardName, ProgressCount, ButtonText, MissionProgress,
          rewardImage, clearButton, taken, kinds, TouchButton)
COMPONENT(Lobby_EventPageUI, UIBase, pages, selects, selectText, boxWaits, content, attendanceItem, eventRemainingWork,
          attendanceScroll, supplyBox, DailtMission_Items, missionClearNoticeObj, missionCompleteObj, bonusBox,
          bonusWaits, bonusText, missionCompleteBtn, couponInputField, OnClick_PageSelect, OnClick_MissionClear,
          OnClick_UseCoupon)

// ---- the page

void Lobby_EventPageUI::OnOpen() {
  OnClick_PageSelect(Attendance);
  ShowMissions();
}
// Checked on each frame, so the marker follows the key count without the message handlers having
// to know about it.
void Lobby_EventPageUI::Frame() { Show(boxWaits, UserInfo::User().CanOpenSupplyBox()); }
void Lobby_EventPageUI::OnClose() {
  // Leave stops the opening routine, shows a prize that is still held back and tells the server,
  // so it is skipped when the page is not active.
  if (object().IsActive()) supplyBox->Leave();
  UIBase::OnClose();
}
void Lobby_EventPageUI::OnClick_PageSelect(int num) {
  switch (num) {
    case Attendance:
      PageSetting(Attendance);
      Run(AttendancePageSetting());
      return;
    case SupplyBox:
      // PageSetting is not called here. Enter does so once the box contents have arrived, and
      // until then the previous tab stays visible.
      return supplyBox->Enter();
    case Missions:
      return void(Run(OpenMissions()));
    case Coupon:
      PageSetting(Coupon);
      // Field 1 belongs to the coupon page. Field 0, above the calendar, is not focused when its
      // tab opens.
      couponInputField[1]->Focus(true);
  }
}
void Lobby_EventPageUI::PageSetting(int num) {
  ShowOnly(pages, num);
  ShowOnly(selects, num);
  for (size_t i = 0; i < selectText.size(); ++i)
    selectText[i]->SetColour(i == size_t(num) ? Colour{1, 1, 1} : Colour{.6313726f, .6313726f, .6313726f});
}

// ---- the calendar

void Lobby_EventPageUI::Get_Attendance_Info(const AttendanceInfoAck& month) {
  // Must be set before ShowRemaining, which subtracts the attended days from it.
  attendanceReward_size = month.rewardSize;
  ShowRemaining(month.attendCount);
  // The first day without an item ends the calendar, and whatever follows is dropped: item ids 5,
  // 7, 0, 9 give two rows.
  const auto end = std::find_if(month.rewards.begin(), month.rewards.end(), [](auto& day) { return !day.item_id; });
  attendanceObjList.Fill(content[0], attendanceItem, std::vector(month.rewards.begin(), end),
                         [&](AttendanceItem& item, const XQ_ATTENDANCE_INFO& day) {
                           item.Init(day, month.attendCount, month.attend_today);
                         });
}
void Lobby_EventPageUI::ShowRemaining(int attendCount) {
  // With 28 rewards and 25 days attended, 3 remain. The lower bound keeps the text from showing a
  // negative number when the count exceeds the rewards.
  nowRewardDay = std::max<int64_t>(0, attendanceReward_size - attendCount);
  eventRemainingWork->SetText(fmt::format("{} {}", nowRewardDay, GetText(Texts::daysToGo)));
}
// Scrolls to today.
Routine Lobby_EventPageUI::AttendancePageSetting() {
  // Runs one frame after PageSetting has shown the tab, and uses the remaining days known by then.
  // Calendar data that arrives later changes the rows but does not scroll again.
  co_await NextFrame();
  // Many days left means an early day of the calendar: 20 days left scrolls to 1, 10 to about .17
  // and 3 to 0.
  attendanceScroll->Set(nowRewardDay <= 4 ? 0 : nowRewardDay <= 16 ? .1673237f : 1);
}
void Lobby_EventPageUI::ReceiveAttendance(const AttendanceItem& day) {
  // Kept until the answer comes, because Get_Item and Get_Reward receive only a number and not the
  // day it belongs to.
  chosen = day.info;
  selectAttendanceItem = day.itemName;
  AskOnceInLobby<AttendanceCheckAck>(AttendanceCheckReq{day.info.reward_day, Calendar::ThisMonth()});
}
void Lobby_EventPageUI::Get_Item(int attendCount) {
  UIManager::ShowUI<Popup_RewardResultMessageUI>()->Init(selectAttendanceItem, chosen.item_id);
  // The row is found by its day number and not by its item, since several days may give the same
  // item.
  for (auto& item : attendanceObjList)
    if (item->info.reward_day == chosen.reward_day) item->ReceiveSetting();
  ShowRemaining(attendCount);
}
void Lobby_EventPageUI::Get_Reward(uint32_t increaseday) {
  // Only shows the popup. Marking the row and updating the remaining days is left to Get_Item.
  UIManager::ShowUI<Popup_RewardResultMessageUI>()->Init(selectAttendanceItem, increaseday);
}

// ---- missions

void Item_DailtMission::Set(const IngameMission& mission) {
  const DailyMissions& missions = DailyMissions::OfPlayer();
  const MissionKind* kind = DailyMissions::Find(mission.type);
  Show(this, kind != nullptr);
  // Returns before the mission is stored, so a hidden row keeps the mission it had before.
  if (!kind) return;
  shown = mission;
  const bool isTaken = missions.IsTaken(mission), canClaim = missions.CanClaim(mission);
  // A claimed mission counts as full whatever the record says. The cast avoids integer division:
  // progress 3 of a target of 4 gives .75, shown as 75 %.
  const double part = isTaken ? 1 : double(missions.record.Progress(*kind)) / kind->target;
  MissionText->SetText(GetText(kind->title));
  MissionProgress->SetFill(float(part));
  ProgressCount->SetText(FormatNumber(part * 100, "0") + " %");
  // Claimed is tested first, so it wins over the other two states.
  ButtonText->SetText(GetText(isTaken ? Texts::claimed : canClaim ? Texts::claim : Texts::inProgress));
  ButtonText->SetColour(canClaim ? Colour{0, 0, 0, 1} : Colour{1, 1, 1, 1});
  Show(clearButton, canClaim);
  Show(taken, isTaken);
  ShowOnly(kinds, kind->counts);
  const int reward = missions.RewardOf(mission.type);
  rewardName->SetText(GroupDigits(MissionRewardName(reward)));
  UIBase::ShowPicture(*rewardImage, UIBase::GetShopImage("Item", MissionRewardPicture(reward), true));
}
void Item_DailtMission::TouchButton() {
  DailyMissions& missions = DailyMissions::OfPlayer();
  // The state is read again at the click, because it may have changed since Set drew the row.
  if (missions.IsTaken(shown)) return;
  if (!missions.CanClaim(shown)) return OpenTextUI(Texts::dailyMission, Texts::notFinished);
  // Stores the mission type before asking. OnClick_MissionClear uses the same field for the bonus,
  // with allMissions as the value.
  missions.claimed = shown.type;
  AskOnceInLobby<PlatformIngameMissionRewardAck>(PlatformIngameMissionRewardReq{shown.type});
}

// The data arrives in three parts. The handler of each part requests the next one.
Routine Lobby_EventPageUI::OpenMissions() {
  // If the awaited last part does not come, the tab is not switched and the player stays where
  // they were.
  if (co_await Ask<PlatformIngameMissionRewardItemInfoNotice>(PlatformCheckIngameMissionRewardInfoReq{}))
    PageSetting(Missions);
}
void Lobby_EventPageUI::ShowMissions() {
  const DailyMissions& missions = DailyMissions::OfPlayer();
  // Goes through the eight rows, not the missions. With three missions, rows 3 to 7 get an empty
  // one in place of yesterday's content, and a ninth mission would have no row.
  for (size_t i = 0; i < DailtMission_Items.size(); ++i)
    DailtMission_Items[i]->Set(i < missions.missions.size() ? missions.missions[i] : IngameMission{});
  Show(missionClearNoticeObj, missions.HasUnclaimed());
  const bool bonusTaken = missions.IsBonusTaken();
  // A reward of 0 means that there is no bonus today, which hides its box here and makes
  // OnClick_MissionClear refuse the claim.
  const int bonus = missions.RewardOf(allMissions);
  Show(bonusBox, bonus != 0);
  bonusText->SetText(GroupDigits(MissionRewardName(bonus)));
  Show(missionCompleteObj, bonusTaken);
  Show(missionCompleteBtn, !bonusTaken);
  Show(bonusWaits, missions.AllDone());
}
void Lobby_EventPageUI::OnClick_MissionClear() {
  DailyMissions& missions = DailyMissions::OfPlayer();
  // Unfinished missions are reported before a missing bonus, so the player sees the second message
  // only when all are done.
  if (!missions.AllDone()) return OpenTextUI(Texts::notice, Texts::finishAllMissions);
  if (!missions.RewardOf(allMissions)) return OpenTextUI(Texts::notice, Texts::noBonusToday);
  missions.claimed = allMissions;
  AskOnceInLobby<DailyMissionRewardAck>(DailyMissionRewardReq{Calendar::Today()});
}

// ---- coupons

void Lobby_EventPageUI::OnClick_UseCoupon(bool isAttendance) {
  InputField& field = *couponInputField[isAttendance ? 0 : 1];
  // An empty field sends no request. Above the calendar the player gets a message, on the coupon
  // page the cursor returns to the field.
  if (!field.text.empty()) AskOnceInLobby<PlatformCouponUseAck>(PlatformCouponUseReq{field.text});
  else if (isAttendance) OpenTextUI(Texts::coupon, Texts::unknownCoupon);
  else field.Focus(true);
}
