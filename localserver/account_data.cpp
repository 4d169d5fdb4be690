// What a player owns: sent at the end of the sign-in, and changed by the player.
#include "game/messages/account.h"

#include "localserver/game_server.h"

namespace localserver {

namespace {

void ChangeEmblem(Player& player, const SaveMainEmblemNotice& request) {
  player.account->emblems.current = request.emblem;
  player.account->titles.current = request.title;
}

void ChangeWare(Player& player, const ChangeWareTypeReq& request) { player.account->wareInUse = request.weaponType; }

}  // namespace

void SendAccountData(Player& player) {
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

const Handlers accountHandlers = {On<ChangeEmblem>(), On<ChangeWare>()};

}  // namespace localserver
