#include "game/match/missions/mission.h"

#include "engine/physics/physics.h"
#include "game/match/characters/player_camera.h"
#include "game/match/hud/in_game_ui.h"

COMPONENT(MissionItem, Component, _Type, index, planted)

MissionUI& Mission::Panel() { return *InGameUI::instance->missionUI; }
void Mission::SetMark(size_t mark, Ref<Object> goal, GoalMark::Sign sign) {
  InGameUI::instance->goals->marks[mark]->LeadTo(goal, sign);
}
void Mission::HideMarks() { InGameUI::instance->goals->HideMarks(); }
bool Mission::AmRed() {
  const Ref<Character>& me = Character::MyPlayer;
  return me && !me->isObserver && IsRed(*me);
}

void MissionItem::Created() { Hide(this); }

Ref<MissionItem> MissionItem::Find(Type type, int index) {
  Ref<MissionItem> found;
  World::Scene()->Each<MissionItem>([&](MissionItem& item) {
    if (item._Type == type && item.index == index) found = &item;
  });
  return found;
}

bool MissionItem::IsReached(const Character& player, float reach) const {
  if (!player._PlayerCamera) return false;
  constexpr uint32_t layer = MaskOf({Layer::Interaction});  // and anything in front of it
  constexpr glm::vec3 up{0, 4, 0};
  const auto [eye, ahead] = player._PlayerCamera->GetRay();
  auto isThis = [&](const std::optional<RayHit>& hit) { return hit && &hit->object() == &object(); };
  return isThis(Physics::Raycast(eye, ahead, reach, layer | PersonModel::ObjectLayer)) ||
         isThis(Physics::Raycast(eye + up, -up, up.y, layer));
}
