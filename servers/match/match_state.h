// The state of a match: its fighters, their sides, the scores and the clock. The match's other classes change it, and
// use it to send messages to everybody.
#pragma once
#include <list>

#include "messages/find.h"
#include "messages/match.h"
#include "servers/match/fighter.h"
#include "servers/server/game_server.h"

namespace servers {

inline bool IsBlue(eTEAMFLAG side) { return side == eTEAMFLAG::BLUETEAM; }

struct MatchState {
  MatchState(GameServer& server, Room& room);
  MatchState(const MatchState&) = delete;

  EGameModeType Mode() const { return room.state.room_type; }
  double Now() const { return server.shared.network.Now(); }

  Fighter* Find(uint16_t user) { return FindBy(fighters, &Fighter::user, user); }
  Player* PlayerOf(const Fighter& fighter) const { return server.FindPlayer(fighter.user); }
  eTEAMFLAG SideOf(const Fighter& fighter) const;
  bool AreEnemies(const Fighter& one, const Fighter& other) const;
  int CountAlive(eTEAMFLAG side) const;  // without those who are still loading the map
  bool IsBeaten(eTEAMFLAG side) const;   // nobody is left alive; false while the whole side is still loading
  bool HasOpponents() const;
  bool IsLoaded() const;  // everybody has loaded the map

  int& ScoreOf(const Fighter& fighter) { return scores[IsBlue(SideOf(fighter))]; }
  bool IsBest(const Fighter& fighter) const;
  bool HasWon(const Fighter& fighter) const;

  void TellAll(const Packet& packet) const;
  template <class Message>
  void TellAll(const Message& message) const {
    TellAll(Pack(message));
  }
  void TellRepeatedly(RepeatedMessage& message, const Packet& packet) const;
  void TellAgain(RepeatedMessage& message) const;
  // Sent by the game server, to those who play the match.
  template <class Message>
  void TellThroughGameServer(const Message& message) {
    for (Player* player : server.players)
      if (player->room == &room && Find(player->id) && room.Plays(player->id)) player->Send(message);
  }

  GameServer& server;
  Room& room;
  const NavigationGraph navigation;
  std::list<Fighter> fighters;
  size_t maxFighters = 0;  // since the match was created
  enum class Phase { Loading, Fight, Pause, Over } phase = Phase::Loading;
  int scores[2] = {};    // red, blue: rounds won, or points
  std::string clans[2];  // red, blue: names of the clans, in clan modes
  double clockEndsAt = 0;
};

}  // namespace servers
