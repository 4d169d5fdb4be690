// Everything that an account gains or pays goes through these functions.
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
  int32_t serial = 0;                // of items and characters
  uint32_t timeleft = 0;             // days left; permanent items have a very high number
  std::array<int32_t, 2> sets = {};  // weapon sets that came with it; 0 = none
};

// Renting an item again extends the rental. Permanently owned items stay permanent.
Given Give(Shared& shared, Account& account, const Gift& gift);
Given Give(Player& player, const Gift& gift);  // also tells the client about new weapon sets, which it must know first

// Whether the gift would add nothing: more days for a permanent item, or more pieces than an account can hold.
bool HasEnough(const Account& account, const Gift& gift);

// Also gives SP if the player already has enough of the prize.
Given GivePrize(Player& player, const Gift& gift);

// For gifts that no reply reports. Money and capsule coins are left out: the screens that use them ask for the balance.
void TellGift(Player& player, const Given& given);

int64_t Has(const Account& account, Currency currency);
// Returns false and changes nothing if the account has too little.
[[nodiscard]] bool Pay(Account& account, Currency currency, int64_t price);

void TellMoney(Player& player);  // SP and cash

// Whether it is the account's only usable main weapon.
bool IsLastMain(const Shared& shared, const Account& account, const XQ_ITEM& weapon);

void Post(Shared& shared, Account& account, Letter letter);

// After an item was sold or has expired: it can be exchanged for event coins again. `code` is the key of its rental.
void AllowExchange(const Shared& shared, Account& account, const std::string& code);

// Owned and not expired, e.g. a Double Up.
bool HasWebItem(const Shared& shared, const Account& account, uint32_t id);
// These remove expired rentals. Clients can be told about web items at any time, about others only when signing in.
void RemoveExpiredRentals(const Shared& shared, Account& account);
void RemoveExpiredWebItems(Player& player);

}  // namespace servers
