// A player's mailbox.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "servers/accounts/goods.h"

namespace servers {

struct Letter {
  enum Title : int32_t {  // ids of the client's texts
    Attendance = 201,
    Mission = 202,
    Tutorial = 203,
    Shop = 204,
    BattlePass = 205,
    Event = 206,
    Coupon = 207,
    DailyPackage = 208,
    GameTeam = 214,
  };
  int32_t title = GameTeam;
  std::vector<Gift> gifts;
  int32_t item = 0;     // ITEMID of the name that the client shows; 0 = the first gift's
  std::string message;  // a number is shown as an amount behind the title
  std::string sender;
  int32_t days = 30;  // until it expires

  // Set when the letter is posted.
  int32_t number = 0;
  int64_t sent = 0, ends = 0;
  FIELDS(title, gifts, item, message, sender, days, number, sent, ends)
};

struct Mailbox {
  std::vector<Letter> letters;  // oldest first
  int32_t last = 0;             // last number used
  FIELDS(letters, last)
};

}  // namespace servers
