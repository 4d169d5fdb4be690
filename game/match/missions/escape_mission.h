#pragma once
#include "game/match/missions/mission.h"

// Red has to reach the safe zone.
class EscapeMission : public Mission {
 public:
  EscapeMission() : safeZone(MissionItem::Find(MissionItem::Type::Escape, 0)) {}

  void RoundStart() override;
  void RoundEnd() override { HideMarks(); }
  void Update(Character& player) override;

  void Escaped(bool result);

 private:
  void ReportEscape();
  Ref<MissionItem> safeZone;
  double blockedUntil = 0;  // no escape before, since a message of the last round may arrive late
  bool escaped = false;     // somebody has escaped in this round
  double repeatAt = 0;      // next repetition of the report that the player has escaped; 0 = confirmed
};
