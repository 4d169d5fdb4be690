#pragma once
#include "game/match/bodies/character.h"
#include "game/match/hud/goal_mark.h"

struct MissionUI;

// The goal of a team match, as the player's own client follows it. The servers decide what it was worth.
struct Mission {
  virtual ~Mission() = default;
  virtual void RoundStart() = 0;  // the first one, too
  virtual void RoundEnd() {}
  virtual void Update(Character&) {}  // the player, every frame while a round is played
  virtual void PlayerDied(Character&) {}

 protected:
  static constexpr double untilAgain = .5;  // seconds; what the player tells may be lost
  static MissionUI& Panel();
  static void Lead(size_t mark, Ref<Object> goal, GoalMark::Sign sign);
  static void LeadNowhere();
  static bool IsRed(const Character& player) { return player.GetTeamFlag() == eTEAMFLAG::REDTEAM; }
  static bool AmRed();
};

// Marks a thing of the map that a mission is about. None is there before its mission begins.
struct MissionItem : Component {
  ENUM_IN(Type, int, None, Bomb, Escape, Plunder)
  Type _Type = Type::None;
  int index = 0;
  Maybe<Object> planted;  // the charge that somebody has left there

  static Ref<MissionItem> Find(Type type, int index);

  // Whether the player stands in it, or looks at it from no further than that.
  bool IsReached(const Character& player, float reach) const;

  void Created() override;
};
