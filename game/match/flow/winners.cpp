/*
 * Builds the scene of the best players after a match. Make switches off the lights, loads the
 * template, fills one place for each ranked player up to the number of places, and hides the rest.
 * Show copies the team, model and gun of a player onto a separate figure, so the real characters
 * are left as they are. Stand and SideOf read the same table of positions, chosen by the number of
 * players shown.
 */
#include "game/match/flow/winners.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/core/screen.h"
#include "engine/render/scene/light.h"
#include "game/common/data/csv_manager.h"
#include "game/match/characters/equip_manager.h"
#include "game/match/weapons/inventory.h"

COMPONENT(Winners, Component, row, glory, places)

namespace {
constexpr float unitsPerMetre = 336;  // at the distance of the players from the camera

// Metres to the side and to the back, by number of players.
constexpr glm::vec2 positions[3][3] = {{{0, 0}}, {{-.68f, 0}, {.68f, .15f}}, {{0, -.1f}, {-1.3f, .35f}, {1.3f, .45f}}};

// Gives the item code of the first weapon that the player carries. Slots may be empty and are
// skipped; without any weapon, or without a code in the table, the result is an empty string.
std::string GunOf(const Character& player) {
  const auto has = [](const Ref<Weapon>& weapon) { return bool(weapon); };
  const auto& all = player.Inven->Weapons;
  const auto first = std::find_if(all.begin(), all.end(), has);
  if (first == all.end()) return "";
  return CSVManager::Instance().GetStringItem(CSVList::Weapon, "NAME", (*first)->OriginName, "ITEMCODE").value_or("");
}

// Shows only the character's model; a full Character would take part in the match.
void Show(const Character& player, Object& place, size_t pose) {
  Object* body = Template::Load("Character/" + NameOf(player._Gender))->MakeDetached();
  Character& figure = *body->Get<Character>();
  // Set while the body is still detached, so that it joins the scene as an observer already.
  figure._Gender = Character::Gender::None;
  figure.isObserver = true;
  body->SetParent(&place);
  const Equip3& worn = *player.object().Get<Equip3>();
  Equip3& shown = *body->Get<Equip3>();
  shown.Looks->team = worn.Looks->team;
  shown.Looks->SetSkeleton(shown.Bones);
  shown.Looks->SetModel(worn.Looks->model);
  Animator& animator = *body->GetInDescendants<Animator>();
  animator.machine = AssetCache::Load<StateMachine>("animations/Won");
  animator.Set("Place", float(pose));
  EquipManager::SetWeapon(shown, GunOf(player));
}
}  // namespace

// The count must be from 1 to 3 and the place below it, since both index the table directly. Place
// 1 of 2 gives .68 * 336 = 228.48 units.
float Winners::SideOf(size_t place, size_t count) { return positions[count - 1][place].x * unitsPerMetre; }

Ref<Winners> Winners::Make(const std::vector<Ref<Character>>& ranked, bool isDrawn) {
  if (ranked.empty()) return nullptr;
  // These loops run over copies of the lists, so that disabling an entry can't disturb the
  // iteration.
  for (Air* air : std::vector(Air::All())) air->Enable(false);  // the match's lights
  for (Light* light : std::vector(Light::All())) light->Enable(false);
  const Ref<Winners> instance = Template::Load("Character/Winners")->Make<Winners>();
  instance->count = std::min(ranked.size(), instance->places.size());
  // The pose is the rank, from 1 to 3. In a draw the poses are 2 to 4, so nobody gets the pose of
  // a sole winner.
  for (size_t i = 0; i < instance->places.size(); ++i)
    if (i < instance->count) ::Show(*ranked[i], *instance->places[i], isDrawn ? i + 2 : i + 1);
    else Hide(instance->places[i]);
  instance->object().SetLayer(int(Layer::UI), true);
  instance->Stand({0, 0}, 1);
  return instance;
}
void Winners::Stand(glm::vec2 at, float spacing) {
  const glm::vec2 picture = Screen::Size();
  // This is 1 at 16:9. A 4:3 screen gives .75, which lowers the row by .84 * (1 / .75 - 1) = .28
  // m.
  const float relativeWidth = picture.x / picture.y / (1920.f / 1080);
  constexpr float eyeHeight = .84f;  // metres above the ground
  // Narrow screens show smaller players, with their eyes at the same height.
  const float drop = relativeWidth < 1 ? eyeHeight * (1 / relativeWidth - 1) : 0;
  row->SetLocalPosition(glm::vec3(at.x * std::max(1.f, relativeWidth), at.y, 0) / unitsPerMetre -
                        glm::vec3(0, drop, 0));
  for (size_t i = 0; i < count; ++i) {
    const glm::vec2 stand = positions[count - 1][i];
    // Only the sideways distance grows on wide screens; the depth stays as in the table.
    places[i]->SetLocalPosition({stand.x * spacing * std::max(1.f, relativeWidth), 0, stand.y});
  }
}
