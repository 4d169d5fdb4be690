#pragma once
#include "game/match/missions/mission.h"

struct Ingame;

// Red takes the loot and carries it home. It falls where its carrier does.
class PlunderMission : public Mission {
 public:
  explicit PlunderMission(Ingame& match);

  void RoundStart() override;
  void RoundEnd() override;
  void Update(Character& player) override;
  void PlayerDied(Character& player) override;

  void Taken(uint16_t by);  // of two who take it at once, the one told last has it
  void Dropped(glm::vec3 at);
  void Delivered(bool result);

 private:
  bool IsCarriedBy(const Character& player) const { return carrier == player.Id && carrier; }
  Routine FollowCarrier(Ref<Character> body);
  void Lay(glm::vec3 at);
  void TellDelivery();
  void Lose();  // the mark over whoever carries it

  Ingame& match;
  Ref<MissionItem> loot, home;
  glm::vec3 start{0};
  uint16_t carrier = 0;
  bool delivered = false;
  double askedUntil = 0;
  double tellAt = 0;  // that the player has brought it home; 0: all know it
  Running following;
  Ref<Pooling> mark;
};
