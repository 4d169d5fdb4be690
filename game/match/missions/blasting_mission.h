#pragma once
#include "game/match/effects/effect.h"
#include "game/match/missions/mission.h"
#include "game/match/weapons/hands.h"

struct Ingame;

// Red plants a charge in one of two places, blue defuses it.
class BlastingMission : public Mission {
 public:
  explicit BlastingMission(Ingame& match);

  void RoundStart() override;
  void RoundEnd() override;
  void Update(Character& player) override;
  void PlayerDied(Character&) override { StopWorking(); }

  void Planted(uint16_t by, int area);
  void Defused(uint16_t by);
  void Exploded();

 private:
  enum class Charge { None, Ticks, Over };

  const MissionItem* ReachedArea(const Character& player) const;
  void Work(Character& player, const MissionItem& area);
  void Finish(Character& player, const MissionItem& area);
  void Ask(const Character& player);
  void StopWorking();
  Routine CountDown();
  Routine WaitForTheEnd();
  void GoOff();
  void ShowTime(int seconds);
  void StopClock();
  void Tell(int text);

  Ingame& match;
  const double began = Time::now;
  Ref<MissionItem> areas[2];
  Charge charge = Charge::None;
  bool mine = false;      // the player has planted it
  double askedUntil = 0;  // the server has time to tell what the player has done
  double askAt = 0;       // again, until then
  int askedArea = 0;
  Running clock;
  Ref<Effect> ticking, working;
  Ref<Hands> hands;  // that work
};
