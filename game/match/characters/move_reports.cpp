/*
 * Paces the position messages of the player's own character. Update checks on each call whether
 * anything changes and sends once the interval is over; while nothing changes, it counts its
 * messages and falls silent at the limit. Confirmed resets that count, which lets Update send
 * again.
 */
#include "game/match/characters/move_reports.h"

#include "game/match/characters/character.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_camera.h"
#include "game/match/characters/player_move.h"

namespace {
constexpr double interval = .1, afterLanding = .5;  // seconds
constexpr int standstillReports = 2;                // one may be lost
}  // namespace

void MoveReports::Update(const Character& body) {
  if (!body.Move->IsGround()) lastInAirAt = Time::now;
  const bool isChanging = Time::now < lastInAirAt + afterLanding || !IsStill(body);
  if (isChanging) standstillsSent = 0;
  // At 60 frames per second this is about 4 ms: a sixth frame that comes after 99 ms still sends,
  // where a strict limit would wait for the seventh, at about 117 ms.
  const double tolerance = Time::frame / 4;  // frames are never quite regular
  if (standstillsSent == standstillReports || Time::now < sentAt + interval - tolerance) return;
  if (!isChanging) ++standstillsSent;
  Send(body);
}
void MoveReports::Confirmed(const Character& body, glm::vec3 position) {
  constexpr float tolerance = .1f;  // metres
  if (glm::distance(position, body.object().Position()) > tolerance) standstillsSent = 0;
}
bool MoveReports::IsStill(const Character& body) {
  const glm::vec2 look(body._PlayerCamera->object().Angles());
  const bool isSameLook = std::exchange(lastLook, look) == look;
  return isSameLook && body.Move->m_InputDir == glm::vec3(0) && body.Move->m_currentDir == glm::vec3(0);
}
void MoveReports::Send(const Character& body) {
  sentAt = Time::now;
  InGameSend::CharacterMove(body.object().Position(), body.object().Angles().y, body.Move->m_InputDir,
                            body._PlayerCamera->GetAimAngle());
}
