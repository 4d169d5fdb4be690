#include "game/lobby/common/lobby_character.h"

#include <cmath>

#include "engine/core/screen.h"
#include "engine/input/devices.h"
#include "engine/input/keys.h"
#include "engine/input/mouse.h"
#include "engine/input/touch.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/tutorial.h"
#include "game/common/data/user_info.h"
#include "game/lobby/common/lobby_clothes.h"
#include "game/lobby/common/screens.h"
#include "game/match/characters/equip_manager.h"

COMPONENT(LobbyCharacter, Component)

namespace {
constexpr glm::vec3 facingCamera{0, 180, 0};

// Per page: the character's position and scale, and the centre and half size of the screen area where it can be
// dragged, in units of 1920 x 1080.
struct Placement {
  float side, height, scale;
  glm::vec2 touchCentre, touchExtent;
};
const Placement& PlacementOf(LobbyCharacter::Page page) {
  static const Placement all[] = {
      {0, .6f, .75f, {960, 540}, {300, 500}},       // None
      {0, 0, 1, {960, 540}, {300, 500}},            // MainLobby
      {1.1f, .6f, .75f, {1583, 540}, {300, 350}},   // Shop
      {1.2f, .6f, .75f, {1640, 540}, {300, 350}},   // Inventory
      {-1.03f, .8f, .64f, {376, 480}, {300, 340}},  // Profile
      {1.07f, .4f, .87f, {1560, 500}, {300, 350}},  // Weapons: large, to show the weapon
      {1.35f, 0, 1, {1586, 540}, {300, 500}},       // Settings
      {-.73f, .56f, .66f, {552, 540}, {400, 400}},  // Details: on the left of a popup
  };
  return all[int(page)];
}
// Pages that show the character large; it turns slowly to both sides unless dragged.
bool IsShowcase(LobbyCharacter::Page page) {
  return page == LobbyCharacter::Page::Inventory || page == LobbyCharacter::Page::Weapons;
}
LobbyCharacter::Page PageOfScreen() {
  const LobbyScreen* shown = FindLobbyScreen(ScreenHistory::Current());
  return shown ? shown->character : LobbyCharacter::Page::None;
}

// The first finger or the mouse button; position in units of 1920 x 1080.
struct Drag {
  bool down = false, began = false;
  glm::vec2 at{0};
};
Drag FindDrag() {
  Drag drag;
  if (Devices::Kind() == DeviceKind::Desktop) {
    drag = {Keys::Held(Key::MouseLeft), Keys::Pressed(Key::MouseLeft), Mouse::Position()};
  } else if (!Touches::All().empty()) {
    const ScreenTouch& first = Touches::All()[0];
    drag = {first.phase < ScreenTouch::Phase::Ended, first.phase == ScreenTouch::Phase::Began, first.position};
  }
  drag.at *= glm::vec2(1920, 1080) / glm::vec2(Screen::Size());
  return drag;
}
bool IsOnCharacter(LobbyCharacter::Page page, glm::vec2 at) {
  const Placement& placement = PlacementOf(page);
  return glm::all(glm::lessThan(glm::abs(at - placement.touchCentre), placement.touchExtent));
}
}  // namespace

static std::optional<std::string> OwnCharacter() {
  const XQ_CHARACTER* own = UserInfo::User().MainCharacter();
  if (Tutorial::tutorial_Type == Tutorial::Tutorial_Type::CharacterShop || UserInfo::User().fg_usn < 0 || !own)
    return {};
  const auto name =
      CSVManager::Instance().GetStringItem(CSVList::Force, "DEFINEID", std::to_string(own->army), "FORCEFULLNAME");
  return name.value_or("");
}
Steps LobbyCharacter::MakeCharacter() {
  UserInfo::MutableUser().CopyEquippedItems();
  const auto name = OwnCharacter();
  return name ? MakeLobbyBody(*name) : Steps();
}
void LobbyCharacter::ViewCharacter(bool destroyCheck) {
  UserInfo::MutableUser().CopyEquippedItems();
  UpdateName();
  if (OwnCharacter()) SpawnCharacter(name, destroyCheck);
}
void LobbyCharacter::UpdateName() { name = OwnCharacter().value_or(""); }

void LobbyCharacter::CreateCharacter(const std::string& name) {
  if (!characterObj) characterObj = EquipManager::Create(name);
  if (characterObj && !characterObjBottom) characterObjBottom = Template::Load("Effect/Indicate")->Make();
}
void LobbyCharacter::SpawnCharacter(const std::string& name, bool destroyCheck) {
  if (destroyCheck) {
    World::Destroy(characterObj.get());
    World::Destroy(characterObjBottom.get());
    characterObj = characterObjBottom = nullptr;
  }
  CreateCharacter(name);
  if (!characterObj) return;
  SetLobbyCloth();
  SetLobbyWeapon();
  characterObj->SetAngles(facingCamera);
  CharacterObjSetting(PageOfScreen(), true);
}

void LobbyCharacter::SpawnProfile(const std::string& name, const std::string& weaponCode,
                                  const std::vector<std::string>& itemcodes) {
  World::Destroy(profileCharObj.get());
  profileCharObj = EquipManager::Create(name);
  if (!profileCharObj) return;
  Equip3& body = *profileCharObj->Get<Equip3>();
  EquipManager::SetWeapon(body, weaponCode);
  EquipManager::SetCloth(body, itemcodes);
  profileCharObj->SetAngles(facingCamera);
}
void LobbyCharacter::DestroyProfileObj() {
  World::Destroy(profileCharObj.get());
  profileCharObj = nullptr;
  CharacterObjSetting(PageOfScreen(), true);
}

void LobbyCharacter::CharacterObjSetting(Page to, bool isMyProfile) {
  if (!characterObj) return;
  page = to;
  Object& placed = to == Page::Profile && !isMyProfile && profileCharObj ? *profileCharObj : *characterObj;
  const bool mine = &placed == characterObj.get();
  turnable = &placed;
  Show(characterObj, to != Page::None && mine);
  Show(characterObjBottom, to != Page::None && to != Page::Profile && to != Page::Weapons);  // if its feet are visible
  if (to == Page::None) return;
  const Placement& placement = PlacementOf(to);
  const glm::vec2 screen = Screen::Size();
  const float aspect = screen.x / screen.y / (1920.f / 1080);  // relative to 16:9; wide screens leave more room
  constexpr float viewCentre = 1.25f;                          // height of the view's centre
  const float fit = IsShowcase(to) ? std::min(1.f, (1 + 2 * aspect) / 3) : 1;
  for (Object* o : {&placed, characterObjBottom.get()}) {
    o->SetPosition({placement.side * aspect, viewCentre + (placement.height - viewCentre) * fit, 0});
    o->SetLocalScale(glm::vec3(placement.scale * fit));
    const bool inYard = to == Page::MainLobby || to == Page::Settings;  // other pages cover the yard
    o->SetLayer(uint8_t(inYard ? Layer::Default : Layer::UI), true);
  }
}
void LobbyCharacter::CharacterObjOnOff(bool on) {
  Show(characterObj, on);
  Show(characterObjBottom, on && page != Page::Weapons);
}

void LobbyCharacter::Frame() {
  if (!turnable || !turnable->IsActive()) return;
  const Drag drag = FindDrag();
  if (drag.began && IsOnCharacter(page, drag.at)) {
    isDragging = true;
    grip = turnable->Angles().y + drag.at.x;
  }
  isDragging = isDragging && drag.down;
  if (isDragging) return turnable->SetAngles({0, grip - drag.at.x, 0});
  const float yaw = turnable->Angles().y;
  const float sweep = page == Page::Details ? 80 : IsShowcase(page) ? 16 : 0;
  const float to = 180 + sweep * std::sin(float(Time::now) * .6f);
  if (sweep > 0 || yaw < 173 || yaw > 183)
    turnable->SetAngles({0, yaw + (to - yaw) * std::min(1.f, float(Time::frame) * 2.5f), 0});
}
