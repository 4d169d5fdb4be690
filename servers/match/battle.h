// How a match stands: who is in it and on whose side, who lives, the scores and the clock. All parts of the match
// change it, and tell everybody through it.
#pragma once
#include <list>

#include "messages/find.h"
#include "messages/match.h"
#include "servers/match/fighter.h"
#include "servers/server/game_server.h"

namespace servers {

inline bool IsBlue(eTEAMFLAG side) { return side == eTEAMFLAG::BLUETEAM; }

struct Battle {
  Battle(GameServer& server, Room& room);
  Battle(const Battle&) = delete;

  EGameModeType Mode() const { return room.state.room_type; }
  double Now() const { return server.shared.network.Now(); }

  Fighter* Find(uint16_t user) { return FindBy(fighters, &Fighter::user, user); }
  Player* PlayerOf(const Fighter& fighter) const { return server.FindPlayer(fighter.user); }
  eTEAMFLAG SideOf(const Fighter& fighter) const;
  bool AreEnemies(const Fighter& one, const Fighter& other) const;
  int Living(eTEAMFLAG side) const;     // nobody waits for who still loads the map
  bool IsBeaten(eTEAMFLAG side) const;  // not while all of it still load, and none of them has been shot
  bool HasOpponents() const;
  bool IsLoaded() const;  // nobody loads the map any more

  int& ScoreOf(const Fighter& fighter) { return scores[IsBlue(SideOf(fighter))]; }
  bool IsBest(const Fighter& fighter) const;
  bool HasWon(const Fighter& fighter) const;

  void TellAll(const Packet& packet) const;
  template <class Message>
  void TellAll(const Message& message) const {
    TellAll(Pack(message));
  }
  void TellNews(News& news, const Packet& packet) const;
  void TellAgain(News& news) const;
  template <class Message>
  void TellOfGame(const Message& message) {  // those who are in it, by the game server
    for (Player* player : server.players)
      if (player->room == &room && Find(player->id) && room.Plays(player->id)) player->Send(message);
  }

  GameServer& server;
  Room& room;
  const Ways ways;
  std::list<Fighter> fighters;
  size_t mostFightersAtOnce = 0;  // that there were at a time
  enum class Phase { Loading, Fight, Pause, Over } phase = Phase::Loading;
  int scores[2] = {};    // of red and blue: rounds or points
  std::string clans[2];  // whose sides these are, where clans fight
  double clockEndsAt = 0;
};

}  // namespace servers
