// The player's character in the lobby: it stands in the yard, follows to other screens and turns under the finger.
#include "engine/core/screen.h"
#include "engine/input/devices.h"
#include "engine/input/keys.h"
#include "engine/input/mouse.h"
#include "engine/input/touch.h"
#include "game/frame/csv_manager.h"
#include "game/lobby/lobby_main_ui.h"
#include "game/lobby/tutorial.h"
#include "game/network/account_data.h"
#include "game/ui/ui_manager.h"
#include "game/world/equip_manager.h"

namespace {
constexpr glm::vec3 towardsThePlayer{0, 180, 0};

// On a wider picture the character stands further to the side.
float SideOf(Lobby_MainUI::Page page) {
  using Page = Lobby_MainUI::Page;
  const float at = page == Page::Shop ? 1.1f : page == Page::Inventory ? 1.2f : page == Page::Profile ? -.95f : 0;
  const glm::vec2 screen = Screen::Size();
  return at * (screen.x / screen.y) / (1920.f / 1080);
}
Lobby_MainUI::Page PageOfScreen() {
  using Page = Lobby_MainUI::Page;
  const eUItype last = UIManager::nowUI.empty() ? eUItype::Lobby_MainUI : UIManager::nowUI.back();
  return last == eUItype::Lobby_MainUI  ? Page::MainLobby
         : last == eUItype::LobbyShopUI ? Page::Shop
         : last == eUItype::InventoryUI ? Page::Inventory
                                        : Page::None;
}

// The finger or the mouse on the character's part of the screen; x in units of 1920.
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
bool IsOnCharacter(Lobby_MainUI::Page page, glm::vec2 at) {
  using Page = Lobby_MainUI::Page;
  const float aside = page == Page::Inventory ? 680 : page == Page::Shop ? 623 : page == Page::Profile ? -500 : 0;
  const float less = page == Page::Inventory || page == Page::Shop ? 150 : page == Page::Profile ? 200 : 0;
  return std::abs(at.x - 960 - aside) < 300 && std::abs(at.y - 540) < 500 - less;
}
}  // namespace

void Lobby_MainUI::ViewCharacter(bool destroyCheck) {
  LobbyUserData& user = UserInfo::User();
  if (Tutorial::tutorial_Type == Tutorial::Tutorial_Type::CharacterShop || user.fg_usn < 0) return;
  WearEquipment();
  for (const XQ_CHARACTER& character : user.xq_character) {
    if (character.ig_usn != user.fg_usn) continue;
    const auto name = CSVManager::instance().GetStringItem(CSVList::Force, "DEFINEID", std::to_string(character.army), "FORCEFULLNAME");
    characterNameText->SetText(name.value_or(""));
    SpawnCharacter(name.value_or(""), destroyCheck);
  }
}

void Lobby_MainUI::SpawnCharacter(const std::string& name, bool destroyCheck) {
  if (destroyCheck) {
    World::Destroy(characterObj.get());
    World::Destroy(characterObjBottom.get());
    characterObj = characterObjBottom = nullptr;
  }
  if (!characterObj) characterObj = EquipManager::Create(name);
  if (!characterObj) return;
  EquipManager::SetLobbyCloth();
  EquipManager::SetLobbyWeapon();
  if (!characterObjBottom) characterObjBottom = Template::Load("Effect/Indicate")->Make();
  characterObj->SetAngles(towardsThePlayer);
  CharacterObjSetting(PageOfScreen(), true);
}

void Lobby_MainUI::SpawnProfile(const std::string& name, const std::string& weaponCode, const std::vector<std::string>& itemcodes) {
  World::Destroy(profileCharObj.get());
  profileCharObj = EquipManager::Create(name);
  if (!profileCharObj) return;
  Equip3& body = *profileCharObj->Get<Equip3>();
  EquipManager::SetWeapon(body, weaponCode);
  EquipManager::SetCloth(body, itemcodes);
  profileCharObj->SetAngles(towardsThePlayer);
}
void Lobby_MainUI::DestroyProfileObj() {
  World::Destroy(profileCharObj.get());
  profileCharObj = nullptr;
  CharacterObjSetting(PageOfScreen(), true);
}

void Lobby_MainUI::CharacterObjSetting(Page to, bool isMyProfile) {
  if (!characterObj) return;
  page = to;
  Object& placed = to == Page::Profile && !isMyProfile && profileCharObj ? *profileCharObj : *characterObj;
  const bool mine = &placed == characterObj.get();
  turned = &placed;
  Show(characterObj, to != Page::None && mine);
  Show(characterObjBottom, to != Page::None && to != Page::Profile);
  if (to == Page::None) return;
  const float height = to == Page::Profile ? 1.13f : to == Page::MainLobby ? 0 : .6f;
  const float scale = to == Page::Profile ? .4f : to == Page::MainLobby ? 1 : .75f;
  for (Object* o : {&placed, characterObjBottom.get()}) {
    o->SetPosition({SideOf(to), height, 0});
    o->SetLocalScale(glm::vec3(scale));
    o->SetLayer(uint8_t(to == Page::MainLobby ? Layer::Default : Layer::UI), true);  // other pages cover the yard
  }
}
void Lobby_MainUI::CharacterObjOnOff(bool on) {
  Show(characterObj, on);
  Show(characterObjBottom, on);
}

void Lobby_MainUI::Frame() {
  if (!turned || !turned->IsActive()) return;
  const Drag drag = FindDrag();
  if (drag.began && IsOnCharacter(page, drag.at)) {
    dragged = true;
    dragFrom = drag.at.x;
  }
  dragged = dragged && drag.down;
  if (dragged) return turned->SetAngles({0, -(drag.at.x - dragFrom + 180), 0});
  const float yaw = turned->Angles().y;
  if (yaw < 173 || yaw > 183) turned->SetAngles({0, yaw + (180 - yaw) * std::min(1.f, float(Time::frame) * 2.5f), 0});
}
