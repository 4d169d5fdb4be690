#pragma once
#include <deque>

#include "engine/ui/widgets.h"
#include "game/common/ui/rows.h"
#include "game/common/ui/ui_manager.h"
#include "messages/mail.h"

// An item in the mailbox. The player receives one at a time or all at once.
struct MailItemObj : Component {
  Ref<Label> uiSender, uiMail, uiExpire;  // uiExpire has two icons as children: enough time, last chance
  Ref<Image> uiPicture;
  Ref<Object> taken;
  Ref<Button> btn;
  XQ_MAILBOX item;

  void Init(const XQ_MAILBOX& mail);
  void OnClick_Receive();
  Routine Leave();  // marks a received mail for a moment, then hides it
};

struct LobbyMailUI : UIBase {
  Ref<Object> itemViewTr, uiNoMail;
  Prototype<MailItemObj> itemObj;
  Ref<Button> btn;

  void OnOpen() override;
  void Mail_Info_Ack(const std::vector<XQ_MAILBOX>& mails);
  void Mail_Recive_Ack(PlatformMailReciveAck::Result result);
  void Receive(const XQ_MAILBOX& mail);
  void OnClick_ReceiveAll();

 private:
  void ShowMails();
  void AllowReceiving(bool receiving);
  void Request(const XQ_MAILBOX& mail);
  void TellSpInstead();
  Routine ShowSoon();
  Routine ReceiveOne(XQ_MAILBOX mail);
  Routine ReceiveAll(std::vector<XQ_MAILBOX> all);

  std::vector<XQ_MAILBOX> mailList;
  Rows<MailItemObj> rows;
  std::deque<int32_t> unanswered;  // sequence numbers of mails without a reply
  int spInstead = 0;               // of received prizes, not reported yet
  RoutineHandle receivingAll, showing;
  double leavingUntil = 0;  // received mails stay visible until then
};
