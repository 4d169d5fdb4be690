#include "game/lobby/common/lobby_character.h"

#include <cmath>

#include "engine/core/screen.h"
#include "engine/input/devices.h"
#include "engine/input/keys.h"
#include "engine/input/mouse.h"
#include "engine/input/touch.h"
#include "game/ground/data/csv_manager.h"
#include "game/ground/data/tutorial.h"
#include "game/ground/data/user_info.h"
#include "game/lobby/common/lobby_clothes.h"
#include "game/lobby/common/screens.h"
#include "game/match/bodies/equip_manager.h"

COMPONENT(LobbyCharacter, Component)

namespace {
constexpr glm::vec3 towardsThePlayer{0, 180, 0};

// Per page: the character's position and scale, and the centre and half size of the screen area where it can be
// dragged, in units of 1920 x 1080.
struct Stand {
  float side, height, scale;
  glm::vec2 touched, reach;
};
const Stand& StandOf(LobbyCharacter::Page page) {
  static const Stand all[] = {
      {0, .6f, .75f, {960, 540}, {300, 500}},       // None
      {0, 0, 1, {960, 540}, {300, 500}},            // MainLobby
      {1.1f, .6f, .75f, {1583, 540}, {300, 350}},   // Shop
      {1.2f, .6f, .75f, {1640, 540}, {300, 350}},   // Inventory
      {-1.03f, .8f, .64f, {376, 480}, {300, 340}},  // Profile
      {1.07f, .32f, .9f, {1560, 500}, {300, 350}},  // Weapons: large, to show the weapon
      {1.35f, 0, 1, {1586, 540}, {300, 500}},       // Settings
      {-.73f, .56f, .66f, {552, 540}, {400, 400}},  // Described: on the left of a popup
  };
  return all[int(page)];
}
// Pages that show the character large; it turns slowly to both sides unless dragged.
bool IsShownOff(LobbyCharacter::Page page) {
  return page == LobbyCharacter::Page::Inventory || page == LobbyCharacter::Page::Weapons;
}
LobbyCharacter::Page PageOfScreen() {
  const LobbyScreen* shown = FindLobbyScreen(WayBack::Shown());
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
  const Stand& stand = StandOf(page);
  return glm::all(glm::lessThan(glm::abs(at - stand.touched), stand.reach));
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
  UserInfo::Change().Dress();
  const auto name = OwnCharacter();
  return name ? MakeLobbyBody(*name) : Steps();
}
void LobbyCharacter::ViewCharacter(bool destroyCheck) {
  UserInfo::Change().Dress();
  const auto own = OwnCharacter();
  name = own.value_or("");
  if (own) SpawnCharacter(name, destroyCheck);
}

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
  characterObj->SetAngles(towardsThePlayer);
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
  profileCharObj->SetAngles(towardsThePlayer);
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
  turned = &placed;
  Show(characterObj, to != Page::None && mine);
  Show(characterObjBottom,
       to != Page::None && to != Page::Profile && to != Page::Weapons);  // where its feet are visible
  if (to == Page::None) return;
  const Stand& stand = StandOf(to);
  const glm::vec2 picture = Screen::Size();
  const float wider = picture.x / picture.y / (1920.f / 1080);  // moves it further to the side on wide screens
  constexpr float middle = 1.25f;                               // height of the view's centre
  const float fits = IsShownOff(to) ? std::min(1.f, (1 + 2 * wider) / 3) : 1;
  for (Object* o : {&placed, characterObjBottom.get()}) {
    o->SetPosition({stand.side * wider, middle + (stand.height - middle) * fits, 0});
    o->SetLocalScale(glm::vec3(stand.scale * fits));
    const bool inYard = to == Page::MainLobby || to == Page::Settings;  // other pages cover the yard
    o->SetLayer(uint8_t(inYard ? Layer::Default : Layer::UI), true);
  }
}
void LobbyCharacter::CharacterObjOnOff(bool on) {
  Show(characterObj, on);
  Show(characterObjBottom, on && page != Page::Weapons);
}

void LobbyCharacter::Frame() {
  if (!turned || !turned->IsActive()) return;
  const Drag drag = FindDrag();
  if (drag.began && IsOnCharacter(page, drag.at)) {
    dragged = true;
    dragFrom = drag.at.x;
  }
  dragged = dragged && drag.down;
  if (dragged) return turned->SetAngles({0, -(drag.at.x - dragFrom + 180), 0});
  const float yaw = turned->Angles().y;
  const float sweep = page == Page::Described ? 80 : IsShownOff(page) ? 16 : 0;
  const float to = 180 + sweep * std::sin(float(Time::now) * .6f);
  if (sweep > 0 || yaw < 173 || yaw > 183)
    turned->SetAngles({0, yaw + (to - yaw) * std::min(1.f, float(Time::frame) * 2.5f), 0});
}
