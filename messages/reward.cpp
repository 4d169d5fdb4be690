#include "messages/reward.h"

#include <algorithm>

namespace {
constexpr int smallRoom = 7, mediumRoom = 8, fullRoom = 16;

int PointsWithoutTeam(const RewardFactors& m) {
  if (m.players > mediumRoom) return 15 * m.kills + m.players * std::max(m.players - m.rank - 4, 0);
  if (m.players < 4) return 10 * m.kills + (m.rank == 1 ? 10 : 0);
  return 10 * m.kills + (m.rank >= 1 && m.rank <= 5 ? m.players * (6 - m.rank) : 0);
}
int PointsInTeam(const RewardFactors& m) {
  int points = m.kills * (m.players <= mediumRoom ? 10 : 15);
  if (m.rank >= 1 && m.rank <= 3) points += m.players * (4 - m.rank);
  if (HasRounds(m.mode)) points += 2 * m.players * (m.roundWins + m.missions);
  if (CountsPoints(m.mode) && m.rank >= 1 && m.rank <= m.players)
    points += m.players * std::max(m.players / 2 - m.rank + 1, 1);
  return points;
}
bool HasPlayedLong(const RewardFactors& m) {
  constexpr float whole = 600, enough = 180;  // seconds
  return HasRounds(m.mode) ? m.round >= 4 : whole - m.timeLeft > enough;
}
int ByRoomSize(int players, int small, int middle, int large) {
  return players <= smallRoom ? small : players == fullRoom ? large : middle;
}
int Increased(int by, float percent) { return by + int(percent / 100 * float(by)); }
}  // namespace

Reward RewardFor(const RewardFactors& m) {
  const int penalty = m.noDeathPenalty ? 0 : m.deaths * (m.players <= mediumRoom ? 3 : 5);
  const int earned =
      std::max((IsIndividual(m.mode) ? PointsWithoutTeam(m) : PointsInTeam(m)) - 20 * m.suicides - penalty, 0);
  const int SP = earned * 3 / 2 + ByRoomSize(m.players, 50, 100, 200) + (HasPlayedLong(m) ? 200 : 0);
  const int point = earned + ByRoomSize(m.players, 30, 70, 100);
  const float morePoint = float((m.pointUp ? 100 : 0) + (m.doubleUp ? 30 : 0) + m.eventPoint) + m.addPoint;
  return {Increased(point, morePoint), Increased(SP, float((m.doubleUp ? 100 : 0) + m.eventSP))};
}
