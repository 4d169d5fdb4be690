#pragma once
#include "game/match/characters/character.h"
#include "game/match/hud/goal_mark.h"

struct MissionUI;

// The goal of a team match, as followed by this client. The servers decide how it counts.
struct Mission {
  virtual ~Mission() = default;
  virtual void RoundStart() = 0;  // also for the first round
  virtual void RoundEnd() {}
  virtual void Update(Character&) {}  // called for the player, every frame while a round is played
  virtual void PlayerDied(Character&) {}

 protected:
  static constexpr double repeatInterval = .5;  // seconds between repetitions of a message, which may get lost
  static MissionUI& Panel();
  static void SetMark(size_t mark, Ref<Object> goal, GoalMark::Sign sign);
  static void HideMarks();
  static bool IsRed(const Character& player) { return player.GetTeamFlag() == eTEAMFLAG::REDTEAM; }
  static bool AmRed();
};

// Marks an object of the map that belongs to a mission. Hidden until the mission begins.
struct MissionItem : Component {
  ENUM_IN(Type, int, None, Bomb, Escape, Plunder)
  Type _Type = Type::None;
  int index = 0;
  OptionalRef<Object> planted;  // the bomb, once planted here

  static Ref<MissionItem> Find(Type type, int index);

  // True if the player stands in it, or looks at it from at most `reach` metres away.
  bool IsReached(const Character& player, float reach) const;

  void Created() override;
};
