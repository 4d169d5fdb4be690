/*
 * Moves a character in one of two ways. For the player's own, InputUpdate sets the wanted
 * direction, and Update walks that way through the controller, with acceleration, gravity and
 * ladders. For others, OtherTick feeds received positions to the smoother, and Update follows its
 * path; there, m_currentDir feeds the footsteps but doesn't move the body. Both ways end in
 * ProbeGround, which measures the height for jumps, shadow and footsteps. A dead character skips
 * all this.
 */
#include "game/match/characters/player_move.h"

#include "game/common/data/time_steps.h"
#include "game/common/scenes/util.h"
#include "game/match/characters/character.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_camera.h"
#include "game/match/characters/player_sit.h"
#include "game/match/controls/input_manager.h"
#include "game/match/weapons/inventory.h"

COMPONENT(PlayerMove, Component)

namespace {
constexpr float ownStepVolume = .55f;  // of the player; louder ones would drown out those of others
constexpr float gravityFactor = 1.8f;
constexpr float diagonalFactor = 1.2f;    // on the speed
constexpr double jumpInterval = .5;       // seconds
constexpr float landingTolerance = .62f;  // metres; a jump is allowed this shortly before landing
constexpr double ladderDebounce = .12;    // seconds; at the top of a ladder, the body keeps leaving and re-entering it
constexpr double ladderReleaseTime = .4;  // seconds off the ladder after a jump
constexpr double maxFrame = .25;          // seconds; the rest of a stall is ignored, or the player would run on blindly
}  // namespace

void PlayerMove::Created() {
  owner = object().Get<Character>();
  controller = object().Get<CharacterController>();
  shadow = Template::Load("parts/ground_shadow")->Make(&object());
}
void PlayerMove::Enabled() {
  Init();
  laddersTouched = 0;
  verticalSpeed = 0;
  jumpedAt = -10;
  footsteps = {};
  smoother = {};
}
void PlayerMove::Init() {
  m_InputDir = m_currentDir = {};
  m_isLadder = false;
}

// Clears the motion left from the old place. If the smoother weren't stopped, its remaining path
// would draw the character back there.
void PlayerMove::Place() {
  m_currentDir = {};
  isGround = false;
  verticalSpeed = 0;
  smoother.Stop();
}

// Speed factor of the held weapon.
float PlayerMove::GetWeight() const {
  const Ref<Weapon> weapon = owner->Inven ? owner->Inven->CurrentWeapon : nullptr;
  // A weight of 40 gives 1 - 40 / 200 = .8; from 190 on, the factor stays at .05, so that no
  // weapon stops its carrier.
  return weapon ? std::clamp(1 - float(weapon->_Data.Weight) / 200, .05f, 1.f) : 1;
}
float PlayerMove::Speed() const {
  const bool isAiming = owner->IsMine && owner->_PlayerCamera->isZoom;
  return owner->Status.Current.MoveSpeed * GetWeight() * (isAiming ? .5f : 1);
}

// ---- own character

void PlayerMove::InputUpdate() {
  auto axis = [](KeyEvent forth, KeyEvent back) {
    return InputManager::GetKey(back) ? -1.f : InputManager::GetKey(forth) ? 1.f : 0.f;
  };
  glm::vec2 input(axis(KeyEvent::Left, KeyEvent::Right) * -1, axis(KeyEvent::Forward, KeyEvent::Back));
  if (Util::IsMobile()) input = Stick::Direction;
  const float length = glm::length(input);
  m_InputDir = length > 0 ? glm::vec3(input.x, 0, input.y) / length : glm::vec3(0);
  reports.Update(*owner);
}
void PlayerMove::Jump() {
  if (!owner->IsMine || Time::now < jumpedAt + jumpInterval) return;
  // Set even when the body is too high to jump: the interval then runs all the same. On a ladder,
  // this also starts the release time.
  jumpedAt = Time::now;
  if (isGround || laddersTouched || height < landingTolerance) verticalSpeed = owner->Status.Current.JumpPower;
  InGameSend::InputKey(KeyEvent::Jump, false);
}

void PlayerMove::Update() {
  Show(shadow, owner->Status.IsAlive());
  if (owner->Status.IsDeath()) return Init();
  if (owner->IsMine) {
    InSubsteps(std::min(Time::frame, maxFrame), [this](float seconds) { Walk(seconds); });
    ReportLadder();
  } else {
    Accelerate(float(Time::frame));
    smoother.Step(object());
  }
  ProbeGround();
}
void PlayerMove::Accelerate(float seconds) {
  const float pace = IsWalk ? .5f : owner->_PlayerSit->GetHeight();
  // The change is limited in length, not per axis. With a MoveAccel of 6, a frame of 1/60 second
  // changes the direction by .1, so a start to full pace takes ten frames and a reversal twenty.
  const glm::vec3 change = m_InputDir * pace - m_currentDir;
  const float distance = glm::length(change), step = owner->Status.Current.MoveAccel * seconds;
  m_currentDir = distance <= step ? m_InputDir * pace : m_currentDir + change * (step / distance);
}

glm::vec3 PlayerMove::Velocity() const {
  const glm::vec3& direction = m_currentDir;
  // 0 straight ahead or sideways, 1 on an exact diagonal: for (.7, .7) the difference is 0, so the
  // speed gets the full factor of 1.2.
  const float length = glm::length(direction),
              diagonality = length > 0 ? 1 - std::abs(std::abs(direction.z) - std::abs(direction.x)) / length : 0;
  const float speed = Speed() * glm::mix(1.f, diagonalFactor, std::clamp(diagonality, 0.f, 1.f));
  // At the foot of a ladder, only forward input climbs; otherwise the player couldn't back away
  // from it.
  const bool isClimbing = IsClimbing() && (direction.z > 0 || !isGround);
  // Climbing up also pushes forward, to get over the top of the ladder.
  const glm::vec3 ahead =
      isClimbing ? glm::vec3(0, direction.z, std::max(direction.z, 0.f)) : glm::vec3(0, 0, direction.z);
  glm::vec3 velocity = object().Rotation() * glm::vec3(direction.x, 0, ahead.z) * speed;
  velocity.y = isClimbing ? ahead.y * speed : verticalSpeed;
  return velocity;
}
// Moves by the average of the old and new velocities, so that the result doesn't depend on the frame rate.
void PlayerMove::Walk(float seconds) {
  const glm::vec3 oldVelocity = Velocity();
  Accelerate(seconds);
  // On the ground, a positive speed means a jump that has just begun, which must not be cleared.
  if (isGround && verticalSpeed <= 0) verticalSpeed = 0;
  else verticalSpeed += Physics::gravity.y * gravityFactor * seconds;
  const glm::vec3 movement = (oldVelocity + Velocity()) * (seconds / 2);
  const float oldHeight = object().Position().y;
  controller->Move(movement);
  isGround = controller->IsGrounded();
  // Rising by less than half of the intended movement means that something above is in the way.
  // The body then falls at once instead of hanging there.
  const bool hitsCeiling = movement.y > 0 && object().Position().y - oldHeight < movement.y * .5f;
  if (isGround || hitsCeiling) verticalSpeed = std::min(verticalSpeed, 0.f);
  if (IsClimbing()) verticalSpeed = 0;
}

// Without the release time, Walk would clear the speed of a jump off the ladder at the end of its
// first step.
bool PlayerMove::IsClimbing() const { return laddersTouched && Time::now > jumpedAt + ladderReleaseTime; }

// Counted, because several ladder colliders may be touched at once: leaving one must not end the
// contact with another.
void PlayerMove::Entered(const Collision& touch) { laddersTouched += touch.layer == int(Layer::Ladder); }
void PlayerMove::Left(const Collision& touch) { laddersTouched -= touch.layer == int(Layer::Ladder); }
void PlayerMove::ReportLadder() {
  // The timer restarts as long as nothing differs from the last report, so a change counts only
  // once it has lasted for the whole ladderDebounce.
  if (bool(laddersTouched) == m_isLadder) ladderChangedAt = Time::now;
  if (Time::now < ladderChangedAt + ladderDebounce) return;
  m_isLadder = laddersTouched;
  // Otherwise, repetitions of the old state could still follow the new one.
  reportingLadder.Stop();
  reportingLadder = Run(SendLadderRepeatedly(m_isLadder));
}
// Repeated, because messages may get lost and there is no reply.
Routine PlayerMove::SendLadderRepeatedly(bool on) const {
  constexpr int repetitions = 3;
  constexpr double interval = .3;
  for (int i = 0; i < repetitions; ++i) {
    InGameSend::Ladder(on);
    co_await Seconds(interval);
  }
}

// ---- other characters

void PlayerMove::OtherTick(glm::vec3 position, glm::vec3 angles, glm::vec3 direction) {
  // The direction comes relative to the character's angles, but the smoother compares it with
  // offsets in world space.
  smoother.To(object(), position, angles.y, RotationFromAngles(angles) * direction, Speed() * diagonalFactor);
  m_InputDir = direction;
}

// ---- all characters

void PlayerMove::ProbeGround() {
  constexpr float startHeight = .5f, maxDistance = 20, shadowHeight = .02f;
  const auto ground = Physics::Raycast(object().Position() + glm::vec3(0, startHeight, 0), {0, -1, 0}, maxDistance,
                                       PersonModel::ObjectLayer);
  height = ground ? ground->distance - startHeight : maxDistance;
  if (ground) {
    groundLayer = ground->object().Layer();
    shadow->SetPosition(ground->point + ground->normal * shadowHeight);
    shadow->SetForward(-ground->normal);
    shadow->SetLocalScale(glm::vec3(std::clamp(1 - height, 0.f, 1.f)));  // none from a metre above the ground
  }
  if (!owner->IsMine) isGround = height < .25f;
  if (!isGround) return footsteps.Fly();
  footsteps.Walk(object().Position(), groundLayer, glm::length(m_currentDir), GetWeight(),
                 owner->IsMine ? ownStepVolume : 1);
}
