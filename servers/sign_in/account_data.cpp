// Account data: sent at the end of the sign-in, and changed by the player.
#include "servers/sign_in/account_data.h"

#include "messages/account.h"
#include "messages/find.h"
#include "messages/rooms.h"
#include "servers/events/missions.h"
#include "servers/people/friends.h"
#include "servers/shop/transactions.h"

namespace servers {

namespace {

// Updates the player's entry in their room and notifies the members.
template <class Notice>
void TellOwnRoom(Player& player, const Notice& notice) {
  if (!player.room) return;
  XQ_GAMEROOM_USERINFO& member = *player.room->Find(player.id);
  member.emblem_id = player.account->emblems.current;
  member.title_id = player.account->titles.current;
  member.nCode = player.account->user.nCode;
  player.server.TellRoom(*player.room, notice);
}

template <class Badge>
bool MayShow(const std::vector<Badge>& owned, int32_t id) {
  return id == 0 || FindBy(owned, &Badge::define_id, id);
}

void ChangeEmblem(Player& player, const SaveMainEmblemNotice& request) {
  if (!MayShow(player.account->emblems.emblems, request.emblem) ||
      !MayShow(player.account->titles.titles, request.title))
    return player.Complain("shows an emblem or title that it hasn't earned");
  player.account->emblems.current = request.emblem;
  player.account->titles.current = request.title;
  TellOwnRoom(player, ChangeMainEmblemNotice{player.id, request.emblem, request.title, 0});
}

void ChangeCountry(Player& player, const PlatformUpdateCountryCodeReq& request) {
  const bool may = IsCountry(request.nCode) && !player.SimulatesRefusal();
  player.Send(PlatformUpdateCountryCodeAck{may ? PlatformUpdateCountryCodeAck::Changed
                                               : PlatformUpdateCountryCodeAck::Refused});
  if (!may) return;
  player.account->user.nCode = request.nCode;
  TellOwnRoom(player, PlatformUpdateCountryCodeNotice{player.id, request.nCode});
}

void Withdraw(Player& player, const PlatformWithdrawReq&) {
  const bool may = !player.SimulatesRefusal();
  if (may) {
    LeaveClanOfDeletedAccount(player.shared, *player.account);
    RemoveFriends(player.shared, *player.account);
    player.shared.accounts.Reset(*player.account);
  }
  player.Send(PlatformWithdrawAck{may ? PlatformWithdrawAck::Deleted : PlatformWithdrawAck::Refused});
}

}  // namespace

void SendAccountData(Player& player) {
  RemoveExpiredWebItems(player);
  // Players who come from another server keep the items that their client was told about when signing in.
  if (player.account->exitTime == 0) RemoveExpiredRentals(player.shared, *player.account);
  ResetMissionsOnNewDay(player.shared, *player.account);
  const Account& account = *player.account;
  player.Send(account.user);
  player.Send(account.characters);
  player.Send(account.wares);
  player.Send(account.items);
  player.Send(account.clan);
  player.Send(CheckPcbangIpNotice{});
  player.Send(WebItemWareDataAck{});
  player.Send(account.webItems);
  player.Send(VipServerTicket{});
  player.Send(FacebookInfoNotice{});
  player.Send(account.emblems);
  player.Send(account.titles);
  player.Send(RecycleCoinNotice{account.user.core_coin, account.user.normal_coin});
}

const Handlers accountHandlers = {On<ChangeEmblem>(), On<ChangeCountry>(), On<Withdraw>()};

}  // namespace servers
