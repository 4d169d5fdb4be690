// Bots keep the lobby alive for players on their own. Some host rooms, the others join rooms that have a client, even
// in channels without bots. They send the servers the same requests as clients do.
#pragma once
#include <memory>
#include <random>
#include <vector>

#include "servers/server/game_server.h"

namespace servers {

void AddStatistics(Account& account, uint32_t index);
void CreateBotClans(Shared& shared);

class Bots {
 public:
  explicit Bots(GameServer& server);

 private:
  struct Bot;

  void ShowLatestBadges(Bot& bot);
  void Act();
  void Act(Bot& bot);
  void ActInClan(Bot& bot);
  void ChooseChannel(Bot& bot);
  bool HasApplicants(const Bot& bot) const;
  bool HasClientOfClan(const Bot& bot, uint8_t channel) const;
  bool WantsClanRoom(const Bot& bot, const Room& room) const;
  bool IsCrowded(const std::string& clan, const Room& room, long more) const;
  void Talk(Bot& bot);
  void EquipGun(Bot& bot);
  void ActInLobby(Bot& bot);
  bool HasOwnBots(uint8_t channel) const;
  void ActAsCaptain(Bot& bot);
  void ActAsMember(Bot& bot);
  void LeaveAbandoned(Bot& bot);
  bool IsInTheWay(const Bot& bot) const;
  void CreateOwnRoom(Bot& bot);
  bool HasClient(const Room& room) const;
  bool MayGetOpponents(const Room& room) const;
  bool HasFriendOutside(const Room& room) const;
  bool IsNew(const Room& room) const;
  static bool CouldJoin(const Player& player, const Room& room);
  bool WantsCompany(const Room& room) const;

  GameServer& server;
  std::vector<std::shared_ptr<Bot>> bots;
  std::minstd_rand random;
};

}  // namespace servers
