#pragma once
#include <deque>

#include "engine/ui/widgets.h"
#include "game/ground/ui/rows.h"
#include "game/ground/ui/ui_manager.h"
#include "messages/mail.h"

// What was sent to the player, who takes one thing after the other or all at once.
struct MailItemObj : Component {
  Ref<Label> uiSender, uiMail, uiExpire;  // in uiExpire lie two icons: time enough, and last chance
  Ref<Image> uiPicture;
  Ref<Object> taken;
  Ref<Button> btn;
  XQ_MAILBOX item;

  void Init(const XQ_MAILBOX& mail);
  void OnClick_Receive();
  Routine Leave();  // received: it is marked for a moment, and goes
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
  void Allow(bool receiving);
  void Request(const XQ_MAILBOX& mail);
  Routine ShowSoon();
  Routine ReceiveOne(XQ_MAILBOX mail);
  Routine ReceiveAll(std::vector<XQ_MAILBOX> all);

  std::vector<XQ_MAILBOX> mailList;
  Rows<MailItemObj> rows;
  std::deque<int32_t> unanswered;  // mails, by their numbers
  Running receivingAll, showing;
  double leavingUntil = 0;  // received letters are seen to go
};
