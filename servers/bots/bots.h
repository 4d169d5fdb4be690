// Bots keep the lobby alive for players on their own. Some host rooms, the others join rooms that have a client. They
// send the servers the same requests as clients do.
#pragma once
#include <memory>
#include <random>
#include <vector>

#include "servers/server/game_server.h"

namespace servers {

void GivePast(Account& account, uint32_t which);
void BringBotClans(Shared& shared);

class Bots {
 public:
  explicit Bots(GameServer& server);

 private:
  struct Bot;

  void Adorn(Bot& bot);
  void Live();
  void Live(Bot& bot);
  void LiveInClan(Bot& bot);
  bool HasApplicants(const Bot& bot) const;
  bool HasMate(const Bot& bot, uint8_t channel) const;
  bool WantsClan(const Bot& bot, const Room& room) const;
  bool IsCrowded(const std::string& clan, const Room& room, long more) const;
  void Talk(Bot& bot);
  void TakeGun(Bot& bot);
  void LiveOutside(Bot& bot);
  void LiveAsCaptain(Bot& bot);
  void LiveAsMember(Bot& bot);
  void CreateOwnRoom(Bot& bot);
  bool HasClient(const Room& room) const;
  static bool MayCome(const Player& player, const Room& room);
  bool WantsCompany(const Room& room) const;

  GameServer& server;
  std::vector<std::shared_ptr<Bot>> bots;
  std::minstd_rand random;
};

}  // namespace servers
