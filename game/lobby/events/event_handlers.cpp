/*
 * Handles the replies about attendance, daily missions and coupons: they update the player's data
 * and the lobby's waiting flags, grant items, and refresh the event page if it is open. The
 * mission data comes in a chain of three messages, where the first two handlers request the next
 * part and the last one updates the display. Refused attendance claims and all mission claims are
 * followed by a request for fresh data, which corrects what was assumed locally.
 */
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/network/handlers.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/events/event_page_ui.h"
#include "game/lobby/events/texts.h"
#include "game/lobby/possessions/grants.h"
#include "game/lobby/rewards/reward_popup.h"
#include "messages/mail.h"

// Null while the page isn't open, so callers test it; data and flags are updated either way.
static Ref<Lobby_EventPageUI> Page() { return UIManager::GetOpen<Lobby_EventPageUI>(); }

// ---- attendance

static void OnAttendanceInfo(const AttendanceInfoAck& reply) {
  UserInfo::MutableUser().attendanceWaits = !reply.attend_today;
  if (IsAwaited<Lobby_EventPageUI>()) {
    // The page gets its data before it opens, so it doesn't appear with old or empty days.
    UIManager::GetUI<Lobby_EventPageUI>(true)->Get_Attendance_Info(reply);
    UIManager::OpenUI<Lobby_EventPageUI>();
  } else if (auto page = Page()) {
    page->Get_Attendance_Info(reply);
  }
}
static void OnAttendanceCheck(const AttendanceCheckAck& reply) {
  if (reply.result != AttendanceCheckAck::Received) {
    OpenTextUI(Texts::attendance, Texts::notClaimed);
    // Returns before the flag is cleared, so the reward still counts as waiting until the new
    // information arrives.
    return Send(AttendanceInfoReq{});  // the page may have been open for too long
  }
  UserInfo::MutableUser().attendanceWaits = false;
  Send(PlatformMailCheckReq{});  // the reward arrives by mail
  if (auto page = Page()) page->Get_Item(reply.attendCount);
}
static void OnAttendanceReward(const AttendanceRewardItemNotice& notice) {
  // The reward is one of several kinds, and the day count is read from the kind that came, so that
  // the page can be told below.
  uint32_t days = 0;
  if (auto* item = std::get_if<AttendanceRewardItemNotice::Item>(&notice.reward)) {
    GrantItem(item->serial, item->code, item->timeleft, Durability::Kept);
    days = item->days;
  } else if (auto* web = std::get_if<AttendanceRewardItemNotice::WebItem>(&notice.reward)) {
    // Types other than 4 and 6 grant nothing here, but their days still reach the page.
    if (web->type == 4) GrantWebItem(web->code, web->timeleft);
    if (web->type == 6) GrantCountedItem(web->code, web->timeleft);
    days = web->days;
  } else {
    // With no reward in the notice there is no day to report, so the page isn't told.
    return;
  }
  if (auto page = Page()) page->Get_Reward(days);
}

// ---- missions

static void OnMissions(const PlatformCheckIngameMissionRewardInfoNotice& notice) {
  DailyMissions::OfPlayer().missions = notice.missions;
  // The next part is requested once this one is stored. HasUnclaimed needs missions, record and
  // rewards together, so nothing is shown until the third arrives.
  Send(PlatformCheckIngameMissionRecordInfoReq{});
}
static void OnRecord(const PlatformCheckIngameMissionRecordInfoNotice& notice) {
  DailyMissions::OfPlayer().record = notice;
  Send(PlatformIngameMissionRewardItemInfoReq{});
}
static void ShowMissions() {
  // Set even when the page is closed, since the flag belongs to the player's data and not to the
  // page.
  UserInfo::MutableUser().missionsWait = DailyMissions::OfPlayer().HasUnclaimed();
  if (auto page = Page()) page->ShowMissions();
}
static void OnMissionRewards(const PlatformIngameMissionRewardItemInfoNotice& notice) {
  DailyMissions::OfPlayer().rewards = notice.rewards;
  ShowMissions();
}
// Serves both single missions and the bonus. The replies aren't asked which mission they mean: the
// type comes from `claimed`, which must be set before the request is sent.
static void ShowMissionReward() {
  Send(PlatformMailCheckReq{});
  DailyMissions& missions = DailyMissions::OfPlayer();
  missions.MarkTaken(missions.claimed);  // so that it can't be claimed again before the new list arrives
  ShowMissions();
  // Marking the mission as taken leaves the list of rewards alone, so the item can still be found
  // here. It is 0 if no reward is listed for the type.
  const int item = missions.RewardOf(missions.claimed);
  UIManager::ShowUI<Popup_RewardResultMessageUI>()->Init_BattlePassReward(MissionRewardPicture(item),
                                                                          MissionRewardName(item));
}
static void OnMissionReward(const PlatformIngameMissionRewardAck& reply) {
  using enum PlatformIngameMissionRewardAck::Result;
  if (reply.result == Received) ShowMissionReward();
  ShowResultText(Texts::dailyMission, reply.result,
                 {{Failed, Texts::notClaimed},
                  {NoSuchMission, Texts::notClaimed},
                  {Error, Texts::notClaimed},
                  {OutOfOrder, Texts::notClaimed},
                  {NotFinished, Texts::notFinished},
                  {Taken, Texts::notClaimableNow}});
  // Sent after success and failure alike. It starts the chain again, and the list that arrives
  // replaces the mark set by ShowMissionReward.
  Send(PlatformCheckIngameMissionRewardInfoReq{});  // refreshes the list
}
static void OnBonus(const DailyMissionRewardAck& reply) {
  // Results below Received are failures; Received and anything above it count as success.
  if (reply.result < DailyMissionRewardAck::Received) OpenTextUI(Texts::notice, Texts::bonusNotClaimed);
  else ShowMissionReward();
  Send(PlatformCheckIngameMissionRewardInfoReq{});
}
static void OnBonusItem(const DailyMissionRewardItemNotice& notice) {
  using Notice = DailyMissionRewardItemNotice;
  // Grants the item without telling the page; the popup for the bonus comes from OnBonus.
  if (auto* item = std::get_if<Notice::Item>(&notice.reward))
    GrantItem(item->serial, item->code, item->timeleft, Durability::KeptOrNone);
  if (auto* web = std::get_if<Notice::WebItem>(&notice.reward)) {
    // A web item is in turn one of two kinds: one rented for a time, granted with its time left,
    // or a piece that is counted and has no time.
    if (auto* rented = std::get_if<Notice::WebItem::ForDays>(&web->item)) GrantWebItem(rented->code, rented->timeleft);
    if (auto* piece = std::get_if<Notice::WebItem::Piece>(&web->item)) GrantCountedItem(piece->code);
  }
}

// ---- coupons

static void OnCoupon(const PlatformCouponUseAck& reply) {
  using enum PlatformCouponUseAck::Result;
  ShowResultText(Texts::coupon, reply.result,
                 {{Accepted, Texts::couponAccepted},
                  {Used, Texts::couponUsed},
                  {Expired, Texts::couponExpired},
                  {NotYours, Texts::couponNotYours},
                  {NotNow, Texts::couponNotNow},
                  {Unknown, Texts::unknownCoupon}});
  // Other results end with their text; an accepted coupon also plays a sound and checks the mail.
  if (reply.result != Accepted) return;
  PlayLobbySound("claimed");
  Send(PlatformMailCheckReq{});
}

// Registered for the lobby and for the time after a match, so a handler can run while the event
// page doesn't exist.
const Handlers eventHandlers(Handlers::Lobby | Handlers::AfterMatch,
                             {On<OnAttendanceInfo>(), On<OnAttendanceCheck>(), On<OnAttendanceReward>(),
                              On<OnMissions>(), On<OnRecord>(), On<OnMissionRewards>(), On<OnMissionReward>(),
                              On<OnBonus>(), On<OnBonusItem>(), On<OnCoupon>()});
