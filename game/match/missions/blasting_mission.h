#pragma once
#include "game/match/effects/effect.h"
#include "game/match/missions/mission.h"
#include "game/match/weapons/hands.h"

struct Ingame;

// Red plants a bomb in one of two areas, blue defuses it.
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
  enum class BombState { None, Ticking, Over };

  const MissionItem* ReachedArea(const Character& player) const;
  void Work(Character& player, const MissionItem& area);
  void Finish(Character& player, const MissionItem& area);
  void SendRequest(const Character& player);
  void StopWorking();
  Routine CountDown();
  Routine WaitForExplosion();
  void Explode();
  void ShowTime(int seconds);
  void StopClock();
  void ShowMessage(int text);

  Ingame& match;
  const double startedAt = Time::now;
  Ref<MissionItem> areas[2];
  BombState bomb = BombState::None;
  bool isMine = false;    // planted by the player
  double replyUntil = 0;  // end of the time that the server has to confirm the player's action
  double repeatAt = 0;    // next repetition of the request
  int requestedArea = 0;
  RoutineHandle clock;
  Ref<Effect> ticking, working;
  Ref<Hands> hands;  // hands that are planting or defusing
};
