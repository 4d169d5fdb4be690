#pragma once
#include "game/match/missions/mission.h"

// Red has to reach a place.
class EscapeMission : public Mission {
 public:
  EscapeMission() : safeZone(MissionItem::Find(MissionItem::Type::Escape, 0)) {}

  void RoundStart() override;
  void RoundEnd() override { LeadNowhere(); }
  void Update(Character& player) override;

  void Escaped(bool result);

 private:
  void Tell();
  Ref<MissionItem> safeZone;
  double closedUntil = 0;  // nobody escapes before: word of the last round may come late
  bool escaped = false;    // somebody, in this round
  double tellAt = 0;       // that it was the player; 0: all know it
};
