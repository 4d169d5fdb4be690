#pragma once
#include "game/match/missions/mission.h"

struct Ingame;

// Red takes the loot and carries it home. When the carrier dies, the loot falls to the ground.
class PlunderMission : public Mission {
 public:
  explicit PlunderMission(Ingame& match);

  void RoundStart() override;
  void RoundEnd() override;
  void Update(Character& player) override;
  void PlayerDied(Character& player) override;

  void Taken(uint16_t by);  // if two players take it at once, the last message counts
  void Dropped(glm::vec3 at);
  void Delivered(bool result);

 private:
  bool IsCarriedBy(const Character& player) const { return carrier == player.Id && carrier; }
  Routine FollowCarrier(Ref<Character> body);
  void PlaceLoot(glm::vec3 at);
  void ReportDelivery();
  void RemoveMark();  // removes the mark above the carrier

  Ingame& match;
  Ref<MissionItem> loot, home;
  glm::vec3 start{0};
  uint16_t carrier = 0;
  bool delivered = false;
  double replyUntil = 0, requestAt = 0;  // of the player's request to take the loot; requestAt: next repetition
  double repeatAt = 0;  // next repetition of the report that the player has brought it home; 0 = confirmed
  RoutineHandle following;
  Ref<Pooling> mark;
};
