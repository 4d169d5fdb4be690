#include "game/match/bodies/move_reports.h"

#include "game/match/bodies/character.h"
#include "game/match/bodies/in_game_send.h"
#include "game/match/bodies/player_camera.h"
#include "game/match/bodies/player_move.h"

namespace {
constexpr double between = .1, afterLanding = .5;  // seconds
constexpr int lastWords = 2;                       // reports of standing still; one may be lost
}  // namespace

void MoveReports::Update(const Character& body) {
  if (!body.Move->IsGround()) flownAt = Time::now;
  const bool changes = Time::now < flownAt + afterLanding || !IsStill(body);
  if (changes) stillTold = 0;
  if (stillTold == lastWords || Time::now < sentAt + between - 1e-6) return;
  if (!changes) ++stillTold;
  Send(body);
}
bool MoveReports::IsStill(const Character& body) {
  const glm::vec2 now(body._PlayerCamera->object().Angles());
  const bool looksOn = std::exchange(looked, now) == now;
  return looksOn && body.Move->m_InputDir == glm::vec3(0) && body.Move->m_currentDir == glm::vec3(0);
}
void MoveReports::Send(const Character& body) {
  sentAt = Time::now;
  InGameSend::CharacterMove(body.object().Position(), body.object().Angles().y, body.Move->m_InputDir,
                            body._PlayerCamera->GetAimAngle());
}
