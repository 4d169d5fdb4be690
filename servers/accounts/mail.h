// What lies in a player's mailbox until he takes it out.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "servers/accounts/goods.h"

namespace servers {

struct Letter {
  enum Title : int32_t {  // texts of the client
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
  int32_t item = 0;     // whose name the client shows, by its ITEMID; 0: the first gift's
  std::string message;  // a number is shown behind the title
  std::string sender;
  int32_t days = 30;  // until it is gone

  // Known once it is posted.
  int32_t number = 0;
  int64_t sent = 0, ends = 0;
  FIELDS(title, gifts, item, message, sender, days, number, sent, ends)
};

struct Mailbox {
  std::vector<Letter> letters;  // the oldest first
  int32_t last = 0;             // number
  FIELDS(letters, last)
};

}  // namespace servers
