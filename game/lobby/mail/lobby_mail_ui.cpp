#include "game/lobby/mail/lobby_mail_ui.h"

#include <fmt/format.h>

#include "game/common/data/calendar.h"
#include "game/common/data/limited_sum.h"
#include "game/common/data/text_formats.h"
#include "game/common/data/texts.h"
#include "game/common/network/ask.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/button_sound.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/common/network_lobby.h"
#include "game/lobby/common/result_popups.h"
#include "game/lobby/mail/mail_names.h"
#include "game/lobby/mail/texts.h"
#include "game/lobby/rewards/sp_instead.h"
#include "messages/lobby.h"
#include "messages/mail.h"
#include "messages/numbers.h"

struct LobbyShopUI;

COMPONENT(MailItemObj, Component, uiSender, uiMail, uiExpire, uiPicture, taken, btn, OnClick_Receive)
COMPONENT(LobbyMailUI, UIBase, itemViewTr, uiNoMail, itemObj, btn, OnClick_ReceiveAll)

static constexpr double leaveTime = .4;  // seconds for which a received mail stays visible

// ---- a mail

static std::optional<int> DaysUntil(const std::string& date) {  // nullopt if unreadable
  std::tm day{};
  if (!strptime(date.substr(0, 10).c_str(), "%Y-%m-%d", &day)) return std::nullopt;
  return int((timegm(&day) - Calendar::Now()) / (24 * 60 * 60));
}
void MailItemObj::Init(const XQ_MAILBOX& mail) {
  item = mail;
  const int count = ReadNumber<int>(mail.message).value_or(0);
  uiSender->SetText(GetText(ReadNumber<int>(mail.title).value_or(0), true) +
                    (count > 0 ? fmt::format(" x{}", count) : ""));
  uiMail->SetText(GroupDigits(NameOf(mail)));
  UIBase::ShowPicture(*uiPicture, PictureOfGift(NameOf(mail)));
  const std::optional<int> days = DaysUntil(mail.end_date);
  const bool late = days.value_or(2) < 2;
  Show(uiExpire, days.has_value());
  uiExpire->SetText(UIUtil::GetLanguageText(!late       ? Texts::daysLeft
                                            : *days < 1 ? Texts::lastDay
                                                        : Texts::lastDays,
                                            {std::to_string(days.value_or(0))}));
  uiExpire->SetColour(late ? Colour{1, .36f, .3f, 1} : Colour{.5f, 1, .7f, 1});
  Show(uiExpire->object().Child(0), !late);
  Show(uiExpire->object().Child(1), late);
  Hide(taken);
  Show(btn);
}
void MailItemObj::OnClick_Receive() { object().GetInAncestors<LobbyMailUI>()->Receive(item); }
Routine MailItemObj::Leave() {
  Show(taken);
  Hide(btn);
  co_await Seconds(leaveTime);
  Hide(this);
}

// ---- the mailbox

void LobbyMailUI::OnOpen() {
  if (receivingAll) ShowMails();  // continues while other screens are open
}
void LobbyMailUI::Mail_Info_Ack(const std::vector<XQ_MAILBOX>& mails) {
  if (receivingAll) return;
  mailList = mails;
  Send(PlatformMailCheckReq{});
  showing.Stop();
  if (object().IsActive()) showing = Run(ShowSoon());
  else ShowMails();
}
Routine LobbyMailUI::ShowSoon() {
  co_await Until([this] { return Time::now >= leavingUntil; });
  ShowMails();
}
void LobbyMailUI::ShowMails() {
  rows.Fill(itemViewTr, itemObj, mailList);
  Show(uiNoMail, mailList.empty());
  AllowReceiving(!receivingAll);
}
void LobbyMailUI::AllowReceiving(bool receiving) {
  btn->SetInteractable(receiving);
  for (auto& row : rows) row->btn->SetInteractable(receiving);
}

void LobbyMailUI::TellSpInstead() {
  if (const int sp = std::exchange(spInstead, 0)) OpenTextUI(Texts::mail, SpInsteadText(sp));
}
void LobbyMailUI::Request(const XQ_MAILBOX& mail) {
  unanswered.push_back(mail.seq);
  Send(PlatformMailReciveReq{mail.item_id, mail.item_count, mail.seq});
}
void LobbyMailUI::Receive(const XQ_MAILBOX& mail) {
  if (!receivingAll) Run(ReceiveOne(mail));
}
Routine LobbyMailUI::ReceiveOne(XQ_MAILBOX mail) {
  Request(mail);
  if (co_await Answer<PlatformMailReciveAck>()) co_return;
  unanswered.clear();
  Send(PlatformMailInfoReq{});  // perhaps only the reply got lost
}
void LobbyMailUI::OnClick_ReceiveAll() {
  if (receivingAll || mailList.empty()) return;
  AllowReceiving(false);
  receivingAll = RunInLobby(ReceiveAll(mailList));
}
// Runs in the background, so the player can leave the screen.
Routine LobbyMailUI::ReceiveAll(std::vector<XQ_MAILBOX> all) {
  constexpr double pause = .1;  // seconds; avoids flooding the server
  const ReceivingMail receiving;
  for (const XQ_MAILBOX& mail : all) {
    co_await Until([] { return !Network_Lobby::IsChangingServer(); });
    Request(mail);
    co_await Seconds(pause);
  }
  if (!unanswered.empty()) co_await InTime([this] { return unanswered.empty(); });
  unanswered.clear();
  AllowReceiving(true);
  if (mailList.empty()) PlayLobbySound("claimed_all");
  else OpenTextUI(Texts::mail, Texts::mailNotReceived);
  TellSpInstead();
  Send(PlatformMailInfoReq{});
  // If the shop has opened in the meantime, it lacks the capsule coins received since then. The reply includes them.
  if (UIManager::IsOpen<LobbyShopUI>()) Send(EnterForceSettingReq{uint8_t(TapNumber::Capsule)});
}

void LobbyMailUI::Mail_Recive_Ack(PlatformMailReciveAck::Result result) {
  spInstead = LimitedSum(spInstead, TakeSpInstead());
  if (unanswered.empty()) return TellSpInstead();  // a late reply
  const int32_t seq = unanswered.front();
  unanswered.pop_front();
  const bool isReceived = result == PlatformMailReciveAck::Received;
  if (isReceived) {
    std::erase_if(mailList, [&](const XQ_MAILBOX& mail) { return mail.seq == seq; });
    for (auto& row : rows)
      if (row->item.seq == seq) row->Run(row->Leave());
    leavingUntil = Time::now + leaveTime + .05;
  }
  if (receivingAll) return;
  if (isReceived) PlayLobbySound("claimed");
  else OpenTextUI(Texts::mail, Texts::mailNotReceived);
  TellSpInstead();
  Send(PlatformMailInfoReq{});
}
