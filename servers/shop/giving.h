// Whatever an account gains or pays goes through here.
//
//   if (!Pay(*player.account, offer->currency, offer->price)) return player.Send(BuyArmsAck{Purchase::TooPoor});
//   const Given given = Give(player, offer->gift);
//   TellMoney(player);
//   player.Send(BuyArmsAck{Purchase::Done, {.serial = given.serial, .code = given.gift.code}});
#pragma once
#include "servers/accounts/mail.h"
#include "servers/server/game_server.h"

namespace servers {

struct Given {
  Gift gift;
  int32_t serial = 0;                // of an item or a character
  uint32_t timeleft = 0;             // days, as it is now; from forEver on for good
  std::array<int32_t, 2> sets = {};  // of weapons that came with it; 0: none
};

// A second rental of the same thing adds up; a thing that is owned for good stays so.
Given Give(Shared& shared, Account& account, const Gift& gift);
Given Give(Player& player, const Gift& gift);  // and tells him of new weapon sets, which his client must know before

// Where no answer tells what he has been given. Coins and keys are told by the screens that take them.
void TellGift(Player& player, const Given& given);

int64_t Has(const Account& account, Currency currency);
// False: too poor, and nothing changes.
[[nodiscard]] bool Pay(Account& account, Currency currency, int64_t price);

void TellMoney(Player& player);  // SP and cash

// The only one with which he can fight.
bool IsLastMain(const Shared& shared, const Account& account, const XQ_ITEM& weapon);

void Post(Shared& shared, Account& account, Letter letter);

// What he has rented and has now, as a Double Up.
bool HasWebItem(const Shared& shared, const Account& account, uint32_t id);
// Takes away what has ended. His client hears of web items at any time, of all else at the next sign-in.
void TakeBackRentals(const Shared& shared, Account& account);
void TakeBackWebItems(Player& player);

}  // namespace servers
