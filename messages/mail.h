#pragma once
#include "messages/fields.h"
#include "messages/identifiers.h"

struct PlatformMailCheckReq {
  static constexpr auto id = XQ_PLATFORM_MAIL_CHECK_REQ;
  FIELDS()
};

struct PlatformMailCheckAck {
  static constexpr auto id = XQ_PLATFORM_MAIL_CHECK_ACK;
  int32_t unread = 0;
  FIELDS(unread)
};

struct PlatformMailInfoReq {
  static constexpr auto id = XQ_PLATFORM_MAIL_INFO_REQ;
  std::string kind = "A";
  FIELDS(kind)
};

// An item that was sent to the player.
struct XQ_MAILBOX {
  int32_t seq = 0;
  std::string other_nick;
  std::string title;    // a text ID
  int32_t item_id = 0;  // in the table that belongs to the title
  std::string reg_date;
  std::string end_date;  // YYYY-MM-DD, may be followed by more
  int32_t item_count = 0;
  std::string message;  // a number of items, or a description
  FIELDS(seq, other_nick, title, item_id, reg_date, end_date, item_count, message)
};

struct PlatformMailInfoAck {
  static constexpr auto id = XQ_PLATFORM_MAIL_INFO_ACK;
  std::vector<XQ_MAILBOX> mails;
  FIELDS(Counted<uint16_t>(mails))
};

struct PlatformMailReciveReq {
  static constexpr auto id = XQ_PLATFORM_MAIL_RECIVE_REQ;
  int32_t item = 0;
  int32_t count = 0;
  int32_t seq = 0;
  FIELDS(item, count, seq)
};

struct PlatformMailReciveAck {
  static constexpr auto id = XQ_PLATFORM_MAIL_RECIVE_ACK;
  enum Result : int32_t { Failed = 0, Received = 5 };
  Result result = Failed;
  FIELDS(result)
};
