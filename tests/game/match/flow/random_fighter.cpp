#include "random_fighter.h"

#include "engine/app/console.h"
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

}  // namespace

void RandomFighter::Begin(unsigned seed, bool peaceful) {
  if (!controls) controls = FighterControls::ForThisDevice();
  controls->Begin(seed);
  random.seed(seed);
  isActive = true;
  isPeaceful = peaceful;
}
void RandomFighter::Rest() {
  isActive = false;
  if (isAway) Return();
  if (controls) controls->Release();
  if (!InGameUI::instance) return;
  InGameUI& hud = *InGameUI::instance;
  UIManager::CloseUI<ButtonSettingUI>();
  hud.ClosePanels();
  Hide(hud.scoreUI);
  hud.optionUI->SetModuleOnOff(false);
  hud.optionUI->OnClick_ClosePopUp();
}
FighterControls::Signals RandomFighter::Signals() const {
  return isActive && !isAway ? controls->Now() : FighterControls::Signals();
}

void RandomFighter::Update() {
  if (isAway && Time::now > returnsAt) Return();
  if (!isActive || isAway) return;
  const Ref<Character>& me = Character::MyPlayer;
  if (!Ingame::instance || !InGameUI::instance || !me || UIManager::IsOpen<ResultUI>()) return controls->Release();
  if (random() % 5000 == 0) return Leave(double(random() % 200) / 100);
  const bool isAskedToStay = InGameUI::instance->optionUI->exitPopup->IsActive();
  if (me->isObserver || me->Status.IsDeath() || InputBlock::All || me->_PlayerCamera->BlockRotate || isAskedToStay) {
    path.clear();
    return controls->Wait();
  }
  if (map != UserInfo::Room().map) {
    map = UserInfo::Room().map;
    navigation = std::make_unique<NavigationGraph>(CONTENT_FOLDER, map);
    path.clear();
  }
  const Character* enemy = isPeaceful ? nullptr : NearestEnemy(*me);
  Intent intent = enemy && IsSeen(*me, *enemy) ? Shoot(*me, *enemy) : PursueGoal(*me, enemy);
  AvoidObstacle(me->object().Position(), intent);
  controls->Act(*me, intent);
}

void RandomFighter::Leave(double seconds) {
  Console::Run("leave");
  if (controls) controls->Forget();
  isAway = true;
  returnsAt = Time::now + seconds;
}
void RandomFighter::Return() {
  Console::Run("return");
  isAway = false;
}

// ---- fighting and walking

RandomFighter::Intent RandomFighter::Shoot(const Character& me, const Character& enemy) {
  constexpr float throwingRange = 8;
  const glm::vec3 way = WayToChest(me, enemy);
  if (random() % 10 == 0) isFiring = !isFiring;
  return {.look = way, .walks = Util::IsEventMode() && glm::length(way) > throwingRange, .fires = isFiring};
}

RandomFighter::Intent RandomFighter::PursueGoal(const Character& me, const Character* enemy) {
  if (Time::now < worksUntil) {
    const bool isTapping = MissionOn(map) == eMISSIONMODE::PLUNDER;  // instead of holding the key
    return {.look = goal - me._PlayerCamera->GetRay().origin, .uses = !isTapping || random() % 2};
  }
  const glm::vec3 here = me.object().Position();
  if (Time::now > goalUntil) ChooseGoal(enemy);
  if (path.empty() || random() % 200 == 0)
    path = navigation->Path(navigation->Nearest(here), navigation->Nearest(goal), unsigned(random()));
  if (path.size() < 2) {  // has arrived
    if (isMissionGoal) worksUntil = Time::now + 2 + double(random() % 8);
    goalUntil = 0;
  }
  if (path.empty()) return {};
  constexpr float near = .5f;
  const glm::vec3 way = (navigation->At(path.back()) - here) * glm::vec3(1, 0, 1);
  if (glm::length(way) < near) path.pop_back();
  return {.look = way, .walks = true};
}
// Jumps in another direction when the player doesn't get on. Walking alone doesn't lead out of every gap between rocks.
void RandomFighter::AvoidObstacle(glm::vec3 here, Intent& intent) {
  if (!intent.walks || glm::distance(here, place) > .1f) {
    place = here;
    movedAt = Time::now;
  } else if (Time::now > movedAt + 1) {
    const float angle = glm::radians(float(random() % 360));
    detour = {std::sin(angle), 0, std::cos(angle)};
    movedAt = Time::now;
    detourUntil = Time::now + .7;
  }
  intent.jumps = intent.walks && Time::now < detourUntil;
  if (intent.jumps) intent.look = detour;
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
