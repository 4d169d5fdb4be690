#pragma once
#include <map>

#include "game/common/scenes/load_scene_manager.h"
#include "game/match/flow/match_analytics.h"
#include "game/match/flow/match_end.h"
#include "game/match/flow/match_entry.h"
#include "game/match/flow/players.h"
#include "game/match/flow/rounds.h"

// The match, which is the first component of a map. It holds the players and the score; its parts handle what happens.
struct Ingame : SceneBase {
  static inline Ref<Ingame> instance;

  bool isIndividualMode = true;
  int CountForVictory = 0;
  int CurrentRound = 1;
  Teams TeamInfo;
  std::map<eTEAMFLAG, int> TeamPlayInfo;  // rounds won or points, by team
  // Spawn points, named as in the map.
  std::vector<Ref<Object>> IndividualSpawnPosition, RedTeamSpawnPosition, BlueTeamSpawnPosition;

  static bool IsCaptain();  // whether the player is the room's captain

  Players players{*this};
  MatchEntry entry{*this};
  Rounds rounds{*this};
  MatchEnd end{*this};

  void Created() override;
  void Started() override;
  void Initialize(eSceneType from) override;
  void Frame() override;
  void Destroyed() override;

 private:
  void Listen();
  Routine CreateMatch();
  void OpenUI();
  void Begin();
  MatchAnalytics analytics;
  float sincePing = 0;
};
