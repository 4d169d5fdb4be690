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
constexpr float ownSteps = .55f;      // as loud as those of others, or these would not be heard
constexpr float heaviness = 1.8f;     // of a body, compared with a thing
constexpr float diagonal = 1.2f;      // faster than straight on
constexpr double jumpsAgain = .5;     // seconds
constexpr float jumpsAbove = .62f;    // metres: who is about to land may jump
constexpr double ladderLasts = .12;   // seconds; at its top one leaves and enters it again and again
constexpr double letsGoFor = .4;      // of the ladder, to jump off
constexpr double longestFrame = .25;  // what a stall takes longer is lost, or he would run on blindly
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

// What its weapon leaves of its speed.
float PlayerMove::GetWeight() const {
  const Ref<Weapon> weapon = owner->Inven ? owner->Inven->CurrentWeapon : nullptr;
  return weapon ? std::clamp(1 - float(weapon->_Data.Weight) / 200, .05f, 1.f) : 1;
}
float PlayerMove::Speed() const {
  const bool aims = owner->IsMine && owner->_PlayerCamera->isZoom;
  return owner->Status.Current.MoveSpeed * GetWeight() * (aims ? .5f : 1);
}

// ---- the player's own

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
  // Up a ladder it also leans against it, and so gets over its end.
  const glm::vec3 ahead = climbs ? glm::vec3(0, d.z, std::max(d.z, 0.f)) : glm::vec3(0, 0, d.z);
  glm::vec3 v = object().Rotation() * glm::vec3(d.x, 0, ahead.z) * speed;
  v.y = climbs ? ahead.y * speed : climbRate;
  return v;
}
// Half of what changes counts for the way gone meanwhile: so it ends in the same place at any rate of frames.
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

// ---- others

void PlayerMove::OtherTick(glm::vec3 position, glm::vec3 angles, glm::vec3 direction) {
  glide.To(object(), position, angles.y, TurnOf(angles) * direction, Speed() * diagonal);
  m_InputDir = direction;
}

// ---- all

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
