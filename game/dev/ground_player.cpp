/*
 * Input from keys, mouse, touch and gyroscope is turned into steering for one fighter, and the
 * first-person view is told which actions to show. Frame looks first, then walks, then handles
 * weapons, so a shot uses this frame's aim. An open menu stops all three. Most actions have a
 * method of their own that keeps the fighter and the view in step.
 */
#include "game/dev/ground_player.h"

#include "engine/app/scenes.h"
#include "engine/input/devices.h"
#include "engine/input/gyroscope.h"
#include "engine/input/mouse.h"
#include "game/dev/ground_grenade.h"
#include "game/dev/proving_ground.h"

COMPONENT(GroundPlayer, Component, self, view, stick, look, touches, menu, Jump, Crouch, Reload, Throw, Change, HoldFire, Aim, Outside,
          ShowMenu, Leave)

namespace {
constexpr float degreesOfAxis = 2.6f, degreesOfUnit = .16f;
}  // namespace

void GroundPlayer::Started() {
  view->Follow(self);
  self->body->object().SetLayer(int(Layer::Mine), true);
  self->object().SetLayer(int(Layer::Mine));
  // The fighter gives its name label away, so getting up again does not bring it back.
  Hide(std::exchange(self->name, nullptr));
  const bool isPhone = Devices::Kind() == DeviceKind::Phone;
  touches->SetActive(isPhone);
  Gyroscope::Enable(isPhone);
  ShowMenu(false);
}
void GroundPlayer::Disabled() {
  Mouse::Lock(false);
  Gyroscope::Enable(false);
}

void GroundPlayer::Frame() {
  if (Keys::Pressed(Key::Back)) ShowMenu(!menu->IsActive());
  if (menu->IsActive()) return;
  Look();
  Walk();
  Handle();
}
void GroundPlayer::Look() {
  const float seconds = float(Time::frame), calm = 1 - .55f * view->Aimed();
  const glm::vec2 mouse = Mouse::IsLocked() ? Mouse::Axes() * degreesOfAxis : glm::vec2(0);
  // The gyroscope gives a rate and needs the frame's length; mouse and touch give distances
  // already covered. Aiming fully slows those two to .45 but leaves the gyroscope as it is.
  const glm::vec3 turned = glm::degrees(Gyroscope::Rate()) * seconds;
  const glm::vec2 by = (mouse + look->TakeMoved() * degreesOfUnit) * calm + glm::vec2(-turned.y, turned.x);
  self->yaw += by.x;
  // Subtracted because down is positive; stopping at 85 keeps the view from tipping over.
  self->pitch = std::clamp(self->pitch - by.y, -85.f, 85.f);
}
void GroundPlayer::Walk() {
  auto along = [](Key forth, Key back) { return float(Keys::Held(forth)) - float(Keys::Held(back)); };
  const float pace = Keys::Held(Key::Shift) || view->aims ? .45f : 1;
  // Keys and stick simply add up; the fighter's Move cuts the length to 1, so a diagonal is no
  // faster.
  self->way = glm::vec2(along(Key::D, Key::A), along(Key::W, Key::S)) * pace + stick->Pulled();
  if (Keys::Pressed(Key::Space)) Jump();
  if (Keys::Pressed(Key::Control) || Keys::Released(Key::Control) || Keys::Pressed(Key::C)) Crouch();
}
void GroundPlayer::Handle() {
  if (Keys::Pressed(Key::V)) Outside();
  if (Keys::Pressed(Key::H)) view->leftHanded = !view->leftHanded;
  if (Keys::Pressed(Key::R)) Reload();
  if (Keys::Pressed(Key::G)) Throw(false);
  if (Keys::Pressed(Key::F)) Throw(true);
  if (Keys::Pressed(Key::MouseRight)) Aim();
  for (size_t i = 0; i < self->weapons.size(); ++i)
    if (Keys::Pressed(Key(int(Key::Digit1) + int(i)))) Take(i);

  // Pressed is asked as well as Held, so a click shorter than a frame still counts.
  const bool pulls = fires || (Mouse::IsLocked() && (Keys::Held(Key::MouseLeft) || Keys::Pressed(Key::MouseLeft)));
  // Holds last frame's pull: a gun that is not automatic shoots only on a new one.
  const bool again = std::exchange(fired, pulls);
  if (!pulls || (again && !self->gun->automatic)) return;
  // Handled here, as the fighter's Fire would also reload but the view would not show it.
  const bool empty = self->gun->rounds == 0 && !self->IsReloading();
  if (empty) Reload();
  else if (self->Fire()) view->Act(GroundFighter::Fires), view->Shot();
}

void GroundPlayer::Jump() {
  // From a crouch the first press changes the stance, and no jump is made.
  if (self->crouches) Crouch();
  else self->Jump();
}
void GroundPlayer::Reload() {
  // The fighter checks the same, but without this the view would act out a reload that never
  // starts.
  if (self->IsReloading() || self->gun->rounds == self->gun->magazine) return;
  self->Reload();
  view->Act(GroundFighter::Reloads);
}
void GroundPlayer::Take(size_t weapon) {
  if (weapon == self->weapon || self->IsDown()) return;
  self->Take(weapon);
  view->aims = false;
}
void GroundPlayer::Change() { Take((self->weapon + 1) % self->weapons.size()); }
void GroundPlayer::Throw(bool smoke) {
  if (self->IsDown()) return;
  GroundEffects& effects = *ProvingGround::It().effects;
  const glm::vec3 ahead = self->Aim();
  Object& grenade = (smoke ? effects.smokeGrenade : effects.grenade)->Show(self->Eye() + ahead * .4f, ahead);
  // Show has to come first: it places and activates the pooled grenade, whose fuse then starts in
  // Throw. Half of the thrower's speed is added, so running at 4.8 gives 2.4 more.
  grenade.Get<GroundGrenade>()->Throw(ahead * 13.f + glm::vec3(0, 2.5f, 0) + self->velocity * .5f);
  view->Act(GroundFighter::Equips);  // the weapon was aside
}

void GroundPlayer::ShowMenu(bool on) {
  menu->SetActive(on);
  // Frame reads no input while the menu is open, so a leftover direction or trigger would keep the
  // fighter walking, or shoot once it closes.
  self->way = {};
  fires = false;
  Mouse::Lock(!on && Devices::Kind() == DeviceKind::Desktop);
}
void GroundPlayer::Leave() { Scenes::Show("dev"); }
