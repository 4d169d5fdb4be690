#include "game/match/bodies/player_move.h"

#include "game/ground/data/frame_parts.h"
#include "game/ground/scenes/util.h"
#include "game/match/bodies/character.h"
#include "game/match/bodies/in_game_send.h"
#include "game/match/bodies/player_camera.h"
#include "game/match/bodies/player_sit.h"
#include "game/match/controls/input_manager.h"
#include "game/match/weapons/inventory.h"

COMPONENT(PlayerMove, Component)

namespace {
constexpr float ownSteps = .55f;    // volume of the player's own footsteps; louder ones would drown out those of others
constexpr float heaviness = 1.8f;   // factor on gravity
constexpr float diagonal = 1.2f;    // speed factor of diagonal movement
constexpr double jumpsAgain = .5;   // min seconds between jumps
constexpr float jumpsAbove = .62f;  // metres; a jump is allowed this shortly before landing
constexpr double ladderLasts = .12;   // seconds; at the top of a ladder, the body keeps leaving and re-entering it
constexpr double letsGoFor = .4;      // seconds off the ladder after a jump
constexpr double longestFrame = .25;  // seconds; the rest of a stall is ignored, or the player would run on blindly
}  // namespace

void PlayerMove::Created() {
  owner = object().Get<Character>();
  feet = object().Get<CharacterController>();
}
void PlayerMove::Enabled() {
  Init();
  laddersTouched = 0;
  climbRate = 0;
  jumpedAt = -10;
  steps = {};
  glide = {};
}
void PlayerMove::Init() {
  m_InputDir = m_currentDir = {};
  m_isLadder = false;
}

void PlayerMove::Place() {
  m_currentDir = {};
  isGround = false;
  climbRate = 0;
  glide.Stop();
}

// Speed factor of the held weapon.
float PlayerMove::GetWeight() const {
  const Ref<Weapon> weapon = owner->Inven ? owner->Inven->CurrentWeapon : nullptr;
  return weapon ? std::clamp(1 - float(weapon->_Data.Weight) / 200, .05f, 1.f) : 1;
}
float PlayerMove::Speed() const {
  const bool aims = owner->IsMine && owner->_PlayerCamera->isZoom;
  return owner->Status.Current.MoveSpeed * GetWeight() * (aims ? .5f : 1);
}

// ---- own character

void PlayerMove::InputUpdate() {
  auto along = [](KeyEvent forth, KeyEvent back) {
    return InputManager::GetKey(back) ? -1.f : InputManager::GetKey(forth) ? 1.f : 0.f;
  };
  glm::vec2 wish(along(KeyEvent::Left, KeyEvent::Right) * -1, along(KeyEvent::Forward, KeyEvent::Back));
  if (Util::IsMobile()) wish = Stick::Direction;
  const float length = glm::length(wish);
  m_InputDir = length > 0 ? glm::vec3(wish.x, 0, wish.y) / length : glm::vec3(0);
  reports.Update(*owner);
}
void PlayerMove::Jump() {
  if (!owner->IsMine || Time::now < jumpedAt + jumpsAgain) return;
  jumpedAt = Time::now;
  if (isGround || laddersTouched || height < jumpsAbove) climbRate = owner->Status.Current.JumpPower;
  InGameSend::InputKey(KeyEvent::Jump, false);
}

void PlayerMove::Update() {
  if (owner->Status.IsDeath()) return Init();
  if (owner->IsMine) {
    InParts(std::min(Time::frame, longestFrame), [this](float seconds) { Walk(seconds); });
    TellLadder();
  } else {
    Ease(float(Time::frame));
    glide.Step(object());
  }
  FeelGround();
}
void PlayerMove::Ease(float seconds) {
  const float pace = IsWalk ? .5f : owner->_PlayerSit->GetHeight();
  const glm::vec3 lacks = m_InputDir * pace - m_currentDir;
  const float way = glm::length(lacks), step = owner->Status.Current.MoveAccel * seconds;
  m_currentDir = way <= step ? m_InputDir * pace : m_currentDir + lacks * (step / way);
}

glm::vec3 PlayerMove::Pace() const {
  const glm::vec3& d = m_currentDir;
  const float length = glm::length(d), slanted = length > 0 ? 1 - std::abs(std::abs(d.z) - std::abs(d.x)) / length : 0;
  const float speed = Speed() * glm::mix(1.f, diagonal, std::clamp(slanted, 0.f, 1.f));
  const bool climbs = Climbs() && (d.z > 0 || !isGround);
  // Climbing up also pushes forward, to get over the top of the ladder.
  const glm::vec3 ahead = climbs ? glm::vec3(0, d.z, std::max(d.z, 0.f)) : glm::vec3(0, 0, d.z);
  glm::vec3 v = object().Rotation() * glm::vec3(d.x, 0, ahead.z) * speed;
  v.y = climbs ? ahead.y * speed : climbRate;
  return v;
}
// Moves by the average of the old and new velocities, so that the result doesn't depend on the frame rate.
void PlayerMove::Walk(float seconds) {
  const glm::vec3 before = Pace();
  Ease(seconds);
  if (isGround && climbRate <= 0) climbRate = 0;
  else climbRate += Physics::gravity.y * heaviness * seconds;
  const glm::vec3 way = (before + Pace()) * (seconds / 2);
  const float height = object().Position().y;
  feet->Move(way);
  isGround = feet->IsGrounded();
  const bool bumps = way.y > 0 && object().Position().y - height < way.y * .5f;
  if (isGround || bumps) climbRate = std::min(climbRate, 0.f);
  if (Climbs()) climbRate = 0;
}

bool PlayerMove::Climbs() const { return laddersTouched && Time::now > jumpedAt + letsGoFor; }

void PlayerMove::Entered(const Touch& touch) { laddersTouched += touch.layer == int(Layer::Ladder); }
void PlayerMove::Left(const Touch& touch) { laddersTouched -= touch.layer == int(Layer::Ladder); }
void PlayerMove::TellLadder() {
  if (bool(laddersTouched) == m_isLadder) ladderAt = Time::now;
  if (Time::now < ladderAt + ladderLasts) return;
  m_isLadder = laddersTouched;
  InGameSend::Ladder(m_isLadder);
}

// ---- other characters

void PlayerMove::OtherTick(glm::vec3 position, glm::vec3 angles, glm::vec3 direction) {
  glide.To(object(), position, angles.y, TurnOf(angles) * direction, Speed() * diagonal);
  m_InputDir = direction;
}

// ---- all characters

void PlayerMove::FeelGround() {
  constexpr float from = .5f, farthest = 20;
  const auto below =
      Physics::Ray(object().Position() + glm::vec3(0, from, 0), {0, -1, 0}, farthest, PersonModel::ObjectLayer);
  height = below ? below->distance - from : farthest;
  if (below) groundLayer = below->object().Layer();
  if (!owner->IsMine) isGround = height < .25f;
  if (!isGround) return steps.Fly();
  steps.Walk(object().Position(), groundLayer, glm::length(m_currentDir), GetWeight(), owner->IsMine ? ownSteps : 1);
}
