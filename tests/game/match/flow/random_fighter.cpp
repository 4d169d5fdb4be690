#include "random_fighter.h"

#include "engine/input/devices.h"
#include "engine/ui/find.h"
#include "game/common/data/user_info.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/ui_manager.h"
#include "game/match/characters/player_camera.h"
#include "game/match/controls/input_manager.h"
#include "game/match/flow/ingame.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/pooling/pooling_manager.h"

using namespace engine;
using servers::NavigationGraph;
struct ButtonSettingUI;
struct ResultUI;

namespace {

const Character* NearestEnemy(const Character& me) {
  const Character* nearest = nullptr;
  const auto distance = [&](const Character& one) {
    return glm::distance(one.object().Position(), me.object().Position());
  };
  for (const Ref<Character>& one : PoolingManager::Character.GetList())
    if (!one->IsMine && !one->isObserver && one->Status.IsAlive() && Character::IsEnemy(me, *one) &&
        (!nearest || distance(*one) < distance(*nearest)))
      nearest = one.get();
  return nearest;
}
glm::vec3 WayToChest(const Character& me, const Character& other) {
  return other.object().Position() + glm::vec3(0, 1.1f, 0) - me._PlayerCamera->GetRay().origin;
}
bool IsSeen(const Character& me, const Character& other) {
  const glm::vec3 way = WayToChest(me, other);
  return !Physics::Raycast(me._PlayerCamera->GetRay().origin, glm::normalize(way), glm::length(way),
                           PersonModel::ObjectLayer);
}
void LookAlong(const Character& me, glm::vec3 way) {
  me._PlayerCamera->RotateValue(glm::degrees(std::atan2(-way.y, std::hypot(way.x, way.z))),
                                glm::degrees(std::atan2(way.x, way.z)));
}

}  // namespace

void RandomFighter::Begin(unsigned seed, bool peaceful) {
  random.seed(seed);
  isActive = true;
  isPeaceful = peaceful;
}
void RandomFighter::Rest() {
  isActive = false;
  ReleaseAll();
  if (!InGameUI::instance) return;
  InGameUI& hud = *InGameUI::instance;
  UIManager::CloseUI<ButtonSettingUI>();
  hud.ClosePanels();
  Hide(hud.scoreUI);
  hud.optionUI->SetModuleOnOff(false);
  hud.optionUI->OnClick_ClosePopUp();
}

void RandomFighter::Update() {
  if (!isActive) return;
  const Ref<Character>& me = Character::MyPlayer;
  if (!Ingame::instance || !InGameUI::instance || !me || UIManager::IsOpen<ResultUI>()) return ReleaseAll();
  if (random() % 90 == 0) PressRandomKey();
  if (me->isObserver || me->Status.IsDeath() || InputBlock::All || me->_PlayerCamera->BlockRotate) {
    if (random() % 40 == 0) PressRandomControl();
    return ReleaseAll();
  }
  if (map != UserInfo::Room().map) {
    map = UserInfo::Room().map;
    navigation = std::make_unique<NavigationGraph>(CONTENT_FOLDER, map);
    path.clear();
  }
  const Character* enemy = isPeaceful ? nullptr : NearestEnemy(*me);
  if (enemy && IsSeen(*me, *enemy)) return Shoot(*me, *enemy);
  Hold(Key::MouseLeft, false);
  PursueGoal(*me, enemy);
}

// ---- keys and buttons

void RandomFighter::PressRandomKey() {
  static constexpr Key keys[] = {Key::Digit1,    Key::Digit1,     Key::Digit2, Key::Digit2,  Key::Digit3, Key::Digit3,
                                 Key::Digit4,    Key::Digit4,     Key::Digit5, Key::Digit6,  Key::R,      Key::R,
                                 Key::Space,     Key::Space,      Key::Space,  Key::Control, Key::Shift,  Key::F,
                                 Key::MouseLeft, Key::MouseRight, Key::F,      Key::X,       Key::B,      Key::E,
                                 Key::Enter,     Key::Tab,        Key::Back};
  const Key key = keys[random() % std::size(keys)];
  Note("key " + std::string(NameOf(key)));
  Tap(key);
  if (random() % 4 == 0) Tap(key);
}
// Anything except the way out of the match.
void RandomFighter::PressRandomControl() {
  std::vector<ShownElement> all = ListShown();
  std::erase_if(all, [](const ShownElement& one) {
    if (one.type == "Label" || one.path.find("exit") != one.path.npos || one.path.find("leave") != one.path.npos)
      return true;
    const Found found = FindShown(one.path);
    return !found.element || !WhyNotPressed(*found.element).empty();
  });
  if (all.empty() || random() % 4 == 0) return Tap(Key::Back);
  const std::string& path = all[random() % all.size()].path;
  Note("press " + path);
  Devices::MouseTo(PressPoint(*FindShown(path).element));
  Tap(Key::MouseLeft);
}
void RandomFighter::Tap(Key key) {
  for (const bool isDown : {true, false}) Devices::Press(key, isDown);
}
void RandomFighter::Hold(Key key, bool isDown) {
  if (isDown == held.contains(key)) return;
  Devices::Press(key, isDown);
  if (isDown) held.insert(key);
  else held.erase(key);
}
void RandomFighter::ReleaseAll() {
  path.clear();
  for (const Key key : std::set<Key>(held)) Hold(key, false);
}

// ---- fighting and walking

void RandomFighter::Shoot(const Character& me, const Character& enemy) {
  constexpr float throwingRange = 8;
  const glm::vec3 way = WayToChest(me, enemy);
  LookAlong(me, way);
  Hold(Key::W, Util::IsEventMode() && glm::length(way) > throwingRange);
  if (random() % 10 == 0) Hold(Key::MouseLeft, !held.contains(Key::MouseLeft));
}

void RandomFighter::PursueGoal(const Character& me, const Character* enemy) {
  if (Time::now < worksUntil) {
    const bool isTapping = MissionOn(map) == eMISSIONMODE::PLUNDER;  // instead of holding the key
    LookAlong(me, goal - me._PlayerCamera->GetRay().origin);
    return Hold(Key::E, !isTapping || random() % 2);
  }
  Hold(Key::E, false);
  const glm::vec3 here = me.object().Position();
  if (Time::now > goalUntil) ChooseGoal(enemy);
  if (path.empty() || random() % 200 == 0)
    path = navigation->Path(navigation->Nearest(here), navigation->Nearest(goal), unsigned(random()));
  if (path.size() < 2) {  // has arrived
    if (isMissionGoal) worksUntil = Time::now + 2 + double(random() % 8);
    goalUntil = 0;
  }
  if (path.empty()) return;
  constexpr float near = .5f;
  const glm::vec3 way = (navigation->At(path.back()) - here) * glm::vec3(1, 0, 1);
  if (glm::length(way) < near) return path.pop_back();
  LookAlong(me, way);
  Hold(Key::W, true);
}
void RandomFighter::ChooseGoal(const Character* enemy) {
  using Goal = NavigationGraph::Goal;
  std::vector<const Goal*> all;
  if (HasMission(Util::CurrentGameMode))
    for (const auto& [kind, index] :
         {std::pair(Goal::Bomb, 1), {Goal::Bomb, 2}, {Goal::Boat, 0}, {Goal::Loot, 1}, {Goal::Loot, 2}})
      if (const Goal* one = navigation->FindGoal(kind, index)) all.push_back(one);
  isMissionGoal = !all.empty() && (isPeaceful || random() % 2);
  goal = isMissionGoal           ? all[random() % all.size()]->at
         : enemy && random() % 4 ? enemy->object().Position()
                                 : navigation->At(int(random() % unsigned(navigation->Count())));
  goalUntil = Time::now + (isMissionGoal ? 30 : 10);
  path.clear();
}

// ---- reports

void RandomFighter::Note(std::string action) {
  constexpr size_t reported = 15;
  actions.push_back(fmt::format("{:.2f} s: {}", Time::now, action));
  if (actions.size() > reported) actions.pop_front();
}
std::string RandomFighter::LastActions() const {
  std::string all;
  for (const std::string& one : actions) all += "\n    " + one;
  return all;
}
