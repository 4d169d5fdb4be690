#pragma once
#include <map>

#include "game/ground/scenes/load_scene_manager.h"
#include "game/match/flow/match_end.h"
#include "game/match/flow/match_entry.h"
#include "game/match/flow/players.h"
#include "game/match/flow/rounds.h"

// The first component of a map: the match. It knows who plays and how it stands; what happens is done by its parts.
struct Ingame : SceneBase {
  static inline Ref<Ingame> instance;

  bool isIndividualMode = true;
  int CountForVictory = 0;
  int CurrentRound = 1;
  Teams TeamInfo;
  std::map<eTEAMFLAG, int> TeamPlayInfo;  // rounds or points of both teams
  // Where players begin, as the map names these points.
  std::vector<Ref<Object>> IndividualSpawnPosition, RedTeamSpawnPosition, BlueTeamSpawnPosition;

  static bool IsCaptain();  // the player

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
  Routine MakeAll();
  void OpenUI();
  void Begin();
  float sinceProbe = 0;
};
