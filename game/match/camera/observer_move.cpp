/*
 * Runs the views of an observer: free flight, the fixed cameras of the map, another player's eyes
 * and the whole map from above. Frame reads the keys, eases the movement and then sets up the main
 * camera for the current view. Flight moves this object, while the direction of the look belongs
 * to the PlayerCamera. Movecamera, MoveTop and StepBack leave the old view through EndView before
 * they set the new status.
 */
#include "game/match/camera/observer_move.h"

#include "engine/render/scene/camera.h"
#include "engine/render/scene/light.h"
#include "game/common/scenes/util.h"
#include "game/match/camera/watching.h"
#include "game/match/characters/character.h"
#include "game/match/characters/player_camera.h"
#include "game/match/controls/input_manager.h"

COMPONENT(ObserverMove, Component)

void ObserverMove::Created() {
  owner = object().Get<Character>();
  owner->_observerMove = this;
  const Ref<Object> points = World::Scene() ? World::Scene()->Find("CameraPosition") : nullptr;
  // Without these points, the lists and references stay empty, and Movecamera and MoveTop do
  // nothing.
  if (!points) return;
  topPoint = points->Child("Top");
  ceiling = points->Child("Ceiling");
  defaultNear = Camera::Main()->nearClip;
  defaultField = Camera::Main()->fieldOfView;
  if (!Air::All().empty()) defaultFog = Air::All()[0]->fog;
  for (Object* point : points->Children())
    if (point->name == "Cameras") mapCameras.push_back(point);
}
void ObserverMove::Begin() {
  if (mapCameras.empty()) return;
  MoveTo(*mapCameras[0]);
  // Begin has shown camera 0, so the key goes on to 1, or to 0 again if there is only one.
  next = 1 % mapCameras.size();
}
void ObserverMove::Init() { targetDirection = m_currentDir = {}; }
bool ObserverMove::IsFromAbove() {
  const Ref<Character>& me = Character::MyPlayer;
  return me && me->_observerMove && me->_observerMove->observerStatus == top;
}

void ObserverMove::Frame() {
  if (!owner->IsMine) return;
  if (observerStatus == showCharacter && !Watching::instance->target)
    StepBack();  // the watched player has left the match
  // Cleared first, so that blocked input brings the observer to a halt instead of letting him
  // drift on.
  targetDirection = {};
  if (!InputBlock::All) ReadKeys();
  Fly();
  UpdateTopView();
}
void ObserverMove::ReadKeys() {
  if (Util::IsMobile()) {
    targetDirection = {Stick::Direction.x, 0, Stick::Direction.y};
  } else {
    const auto held = [](KeyEvent key) { return float(InputManager::GetKey(key)); };
    targetDirection = {held(KeyEvent::Right) - held(KeyEvent::Left), 0, held(KeyEvent::Forward) - held(KeyEvent::Back)};
  }
  if (InputManager::GetKey(KeyEvent::Jump)) MoveUpDown(1);
  if (InputManager::GetKey(KeyEvent::Sit)) MoveUpDown(-1);
  if (InputManager::GetKeyDown(KeyEvent::TypeChange)) Movecamera();
  if (InputManager::GetKeyDown(KeyEvent::Reload)) MoveTop();
  if (InputManager::GetKeyDown(KeyEvent::Walk)) StepBack();
  if (InputManager::GetKeyDown(KeyEvent::Reverse)) ispPnetration = !ispPnetration;
}

// ---- flying

float ObserverMove::Speed() const {
  constexpr float speedFactor = 145 / 200.f;
  return owner->Status.Current.MoveSpeed * speedFactor;
}
// Stays level whether the observer looks up or down.
void ObserverMove::Fly() {
  const auto seconds = float(Time::frame);
  const glm::vec3 change = targetDirection - m_currentDir;
  const float step = owner->Status.Current.MoveAccel * seconds, remaining = glm::length(change);
  // Eases by at most one step and then takes the target exactly. With an acceleration of 5, full
  // speed takes 0.2 seconds. This goes on in the other views too; only the change of position
  // below is limited to free flight.
  m_currentDir = remaining > step ? m_currentDir + change / remaining * step : targetDirection;
  if (observerStatus != free || !isCanMove) return;
  const glm::quat rotation = RotationFromAngles({0, owner->_PlayerCamera->object().Angles().y, 0});
  object().SetPosition(object().Position() + rotation * m_currentDir * Speed() * seconds);
}
// In the view from above, moves closer to the match.
void ObserverMove::MoveUpDown(float direction) {
  constexpr float maxDescent = 20;  // metres
  glm::vec3 to = object().Position() + glm::vec3(0, direction * Speed() * float(Time::frame), 0);
  // With Top at a height of 60, the view can move between 40 and 60.
  if (observerStatus == top) to.y = std::clamp(to.y, topPoint->Position().y - maxDescent, topPoint->Position().y);
  else if (observerStatus != free || !isCanMove) return;
  object().SetPosition(to);
}

// ---- the views

void ObserverMove::EndView() {
  Watching::instance->End();
  owner->_PlayerCamera->freeFixingshow();
}
void ObserverMove::MoveTo(Object& at) {
  object().SetPosition(at.Position());
  owner->_PlayerCamera->RotateValue(at.Angles().x, at.Angles().y);
}
void ObserverMove::Follow() {
  // Only the fixed direction is given up. EndView would also end the watching, and Frame steps
  // back as soon as there is no target.
  owner->_PlayerCamera->freeFixingshow();
  observerStatus = showCharacter;
}
void ObserverMove::Movecamera() {
  if (mapCameras.empty()) return;
  EndView();
  MoveTo(*mapCameras[next]);
  next = (next + 1) % mapCameras.size();
  observerStatus = mapcamera;
}
void ObserverMove::MoveTop() {
  if (!topPoint || observerStatus == top) return;
  // While a player is watched, the place to return to is that of the eye, not of this object. It
  // must be read before the view ends and the object moves.
  restorePosition = observerStatus == showCharacter ? owner->_PlayerCamera->object().Position() : object().Position();
  EndView();
  object().SetPosition(topPoint->Position());
  owner->_PlayerCamera->fixingShow(topPoint);
  observerStatus = top;
}
void ObserverMove::UpdateTopView() {
  const bool isAbove = observerStatus == top;
  const float ceilingDistance = isAbove && ceiling ? object().Position().y - ceiling->Position().y : 0;
  Camera& camera = *Camera::Main();
  const float aspectFactor =
      16.f / 9 * camera.TargetSize().y / camera.TargetSize().x;  // shows the whole map on any screen
  // Cuts away what lies above the ceiling: from a height of 50 with the ceiling at 12, drawing
  // starts 38 metres away. It follows the observer down, but never gets nearer than the default.
  camera.nearClip = std::max(defaultNear, ceilingDistance);
  camera.fieldOfView =
      isAbove ? glm::degrees(2 * std::atan(std::max(aspectFactor, 1.f) * std::tan(glm::radians(defaultField) / 2)))
              : defaultField;
  for (Air* air : Air::All()) air->fog = isAbove ? 0 : defaultFog;
}
void ObserverMove::StepBack() {
  const Object& eye = owner->_PlayerCamera->object();
  const glm::vec3 angles = eye.Angles();
  if (observerStatus == showCharacter) {
    // Flight goes on from the watched player's eyes in the same direction, so the picture doesn't
    // jump.
    object().SetPosition(eye.Position());
    owner->_PlayerCamera->RotateValue(angles.x, angles.y);
  } else if (observerStatus == top) {
    object().SetPosition(restorePosition);
  }
  // Coming from another view, the observer can always move; in free flight the same key holds him
  // in place or releases him. This needs the old status, so it comes before the change below.
  isCanMove = observerStatus != free || !isCanMove;
  EndView();
  observerStatus = free;
}
