/*
 * Fills one day's cell in either of two calendars, the monthly one and the seasonal one, and hands
 * clicks to the page or popup around it. Both ways of filling compare the day's number with the
 * count of days attended to decide whether the reward was received or can be claimed. The cell
 * sends nothing itself; ReceiveSetting turns it into a received one without new data.
 */
#include "game/lobby/events/attendance_item.h"

#include <fmt/format.h>

#include "game/common/data/calendar.h"
#include "game/common/data/csv_manager.h"
#include "game/lobby/events/event_page_ui.h"
#include "game/lobby/events/gift_name.h"
#include "game/lobby/events/season_popup.h"

COMPONENT(AttendanceItem, UIBase, nameText, receiveDayText, dayImage, itemImage, receiveOK, todayItem, receiveButton,
          OnClick_Receive, OnClick_ReceiveXMas)

void AttendanceItem::Mark(bool received, bool canClaim) {
  Show(receiveOK, received);
  Show(todayItem, canClaim);
}
void AttendanceItem::ReceiveSetting() {
  Mark(true, false);
  receiveButton->SetInteractable(false);
}

void AttendanceItem::Init(const XQ_ATTENDANCE_INFO& day, int attendCount, bool attendToday) {
  info = day;
  // Days are claimed in order: with 4 attended and today still open, just day 5 qualifies. Adding
  // in 64 bits keeps the largest count from overflowing.
  const bool canClaim = !attendToday && int64_t{day.reward_day} == int64_t{attendCount} + 1;
  // Once today is claimed, the count includes it, so today is then the day equal to the count.
  const bool isToday = canClaim || (attendToday && day.reward_day == attendCount);
  Mark(day.reward_day <= attendCount, canClaim);
  receiveButton->SetInteractable(canClaim);
  receiveDayText->SetText(fmt::format("<color={}>{}</color>", isToday ? "#ffe90b" : "#69ffeb", day.reward_day));
  const auto cell = [id = std::to_string(day.item_id)](const char* column) {
    return TableText(CSVList::AttendanceItem, "ITEMID", id, column);
  };
  itemName = cell("ITEM_NAME");
  nameText->SetText(InTwoLines(itemName));
  ShowPicture(*itemImage, GetShopImage(cell("IMAGE_TYPE"), cell("IMAGE_LOAD_NAME"), true));
}
void AttendanceItem::OnClick_Receive() { object().GetInAncestors<Lobby_EventPageUI>()->ReceiveAttendance(*this); }

bool AttendanceItem::CanClaim(const XQ_EVENTATTENDANCE_INFO& day) {
  const bool cameToday = day.attend_count > 0 && day.last_date == std::to_string(Calendar::Today());
  // A day without an item can't be claimed. Every later day qualifies, not just the next: with 4
  // attended, days 5, 6 and 7 do.
  return day.item_id && day.attend_id > day.attend_count && !cameToday;
}
void AttendanceItem::ExchangeEventInit(const XQ_EVENTATTENDANCE_INFO& day, bool& todayIsMarked) {
  eventAttendanceInfo = day;
  const bool canClaim = CanClaim(day);
  // The caller passes the same flag, false at first, for the days in order. The first claimable
  // day sets it, so later ones stay unmarked though their buttons work.
  Mark(day.attend_id <= day.attend_count, canClaim && !std::exchange(todayIsMarked, todayIsMarked || canClaim));
  receiveButton->SetInteractable(canClaim);  // pressing any of them claims today's reward
  const std::string id = std::to_string(day.item_id);
  itemName = TableText(CSVList::XMasAttendanceItem, "ITEMID", id, "ITEM_NAME");
  // In this table IMAGE_NAME holds the text to show, while ITEM_NAME serves as the picture's name.
  nameText->SetText(InTwoLines(TableText(CSVList::XMasAttendanceItem, "ITEMID", id, "IMAGE_NAME")));
  ShowPicture(*dayImage,
              GetShopImage("Event_Attendance_Day", fmt::format("Event_Attendance_Day{}", day.attend_id), false));
  ShowPicture(*itemImage, GetShopImage("Event_Attendance_Item", itemName, false));
}
void AttendanceItem::OnClick_ReceiveXMas() { object().GetInAncestors<Popup_ExchangeEvent>()->ReceiveToday(); }
