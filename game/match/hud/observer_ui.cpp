/*
 * Draws what spectators see on top of the match: rows with the players' health and weapons, marks
 * at the players themselves, and buttons lit for the views in use. ObserverHpUI assigns players to
 * rows when the list of players changes; from then on each row follows its player by itself.
 * ObserverUI::LateFrame() places the marks, which share one LabelPlacer so that they keep clear of
 * each other. Both frame methods of ObserverUI do nothing unless the player has an _observerMove.
 */
#include "game/match/hud/observer_ui.h"

#include "engine/render/scene/camera.h"
#include "game/common/data/text_formats.h"
#include "game/match/camera/observer_move.h"
#include "game/match/camera/watching.h"
#include "game/match/characters/name_label.h"
#include "game/match/controls/input_manager.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/hud/weapon_pictures.h"
#include "game/match/weapons/inventory.h"

COMPONENT(ObserverHpUI_Item, Component, side, hpBar, weapon, userNum, UserName, health, weaponName, DeadBack, chosen,
          OnClick_Watch)
COMPONENT(ObserverHpUI, Component, items)
COMPONENT(ObserverTopViewNum, Component, side, num, UserName, mark, ahead)
COMPONENT(ObserverUI, Component, ButtonSelects, HpUI, Penetration, numbers, ObseverTopviewItem)

using enum eTEAMFLAG;

static Colour ColourOf(const Character& player) {
  Colour colour;
  const eTEAMFLAG team = player.GetTeamFlag();
  Colour::Read(team == BLUETEAM ? "blue" : team == REDTEAM ? "red" : "soft", colour);
  return colour;
}

// ---- one player

void ObserverHpUI_Item::Init(Ref<Character> whom) {
  if (player == whom) return;
  player = whom;
  // Makes the next Frame() write the health even if the new player has as much as the previous
  // one.
  shownHealth = -1;
  side->SetColour(ColourOf(*whom));
  userNum->SetText(std::to_string(SpectatorNumberOf(*whom)));
  UserName->SetText(NameOf(*whom));
  ShowWeapon(held = whom->Inven->CurrentWeapon);
}
void ObserverHpUI_Item::ShowWeapon(const Weapon* now) {
  if (now) weapon->SetSprite(WeaponOutline(now->OriginName));
  if (now && weaponName) weaponName->SetText(ShownName(now->OriginName));
}
void ObserverHpUI_Item::Frame() {
  if (!player) return;
  Show(chosen, Watching::instance->target == player);
  const Ref<Weapon> now = player->Inven->CurrentWeapon;
  // While the player holds no weapon, the row keeps showing the last one.
  if (now && held != now) ShowWeapon(held = now);
  const StatusManager& status = player->Status;
  // Stores the current health and compares it with the one shown before, so the bar, the number
  // and DeadBack are updated only after a change.
  if (std::exchange(shownHealth, status.Current.HP) == status.Current.HP) return;
  hpBar->SetFill(status.Default.HP > 0 ? float(status.Current.HP) / float(status.Default.HP) : 0);
  health->SetText(std::to_string(status.Current.HP));
  Show(DeadBack, status.IsDeath());
}
void ObserverHpUI_Item::OnClick_Watch() {
  const Ref<Character>& me = Character::MyPlayer;
  if (!player || !me->_observerMove) return;
  Watching::instance->Watch(player);
  me->_observerMove->Follow();
}

// ---- all players

void ObserverHpUI::Frame() {
  const std::vector<Ref<Character>>& players = ActivePlayers();
  if (players == shown) return;
  for (const Ref<ObserverHpUI_Item>& row : items) Hide(row);
  size_t next[] = {0, 1};  // next free item on the left and on the right
  for (size_t i = 0; i < players.size(); ++i) {
    // Without teams, the players alternate between the sides in the order of the list.
    const bool isRight = players[i]->GetTeamFlag() == INDIVIDUAL ? i % 2 : players[i]->GetTeamFlag() == REDTEAM;
    // Even rows are on the left and odd ones on the right, so each side advances by two: two blue
    // players and a red one get rows 0, 2 and 1. A seventh player on one side would need row 12 or
    // 13 and is left out.
    const size_t row = std::exchange(next[isRight], next[isRight] + 2);
    if (row >= items.size()) continue;
    Show(items[row]);
    items[row]->Init(players[i]);
  }
  shown = players;
}

// ---- marks above the heads

bool ObserverTopViewNum::Mark(const Character& player, bool fromAbove, LabelPlacer& others) {
  constexpr glm::vec3 head{0, 2.1f, 0};
  constexpr float numberSize = 54;
  const ScreenPoint seen(player.object().Position() + (fromAbove ? glm::vec3(0) : head), object().Parent()->Size());
  if (seen.isBehind) return false;
  side->SetColour(ColourOf(player));
  num->SetText(std::to_string(SpectatorNumberOf(player)));
  UserName->SetText(player.Nickname);
  // The middle of the box that holds the number and a name of this width. With a name 100 wide,
  // the box is 154 wide and its middle lies 50 to the right of the player, so the number at its
  // left end stays centred on them.
  const auto positionFor = [&](float width) { return seen.at + glm::vec2(width / 2, fromAbove ? 0 : 42); };
  const float nameWidth = UserName->PreferredSize().x;
  // A name that is already visible is tested with a box 12 units smaller, so it disappears later
  // than a hidden one would come back.
  const float slack = UserName->object().IsActive() ? 12 : 0;  // keeps the name from flickering
  const bool hasRoom = others.IsFree(positionFor(nameWidth), glm::vec2(numberSize + nameWidth, numberSize) - slack);
  Show(UserName, hasRoom);  // in a crowd, the number is enough
  float lift = 0;
  // A number without room for its name is not dropped but shifted vertically by what Lift()
  // returns.
  if (hasRoom) others.Take(positionFor(nameWidth), {numberSize + nameWidth, numberSize});
  else lift = others.Lift(positionFor(0), glm::vec2(numberSize));
  object().SetAnchoredPosition(seen.at);
  // The player's place on the screen cancels out here: what remains is the lift, plus 42 when the
  // mark is above the head.
  mark->SetAnchoredPosition({0, positionFor(0).y - seen.at.y + lift});
  const float angle = Camera::Main()->object().Angles().y - player.object().Angles().y;
  ahead->SetLocalAngles({0, 0, fromAbove ? angle : 180});
  return true;
}
void ObserverUI::LateFrame() {
  const Ref<Character>& me = Character::MyPlayer;
  if (!me || !me->_observerMove) return;
  const bool fromAbove = ObserverMove::IsFromAbove();
  struct Marked {
    Ref<Character> player;
    Ref<ObserverTopViewNum> mark;
    float cameraDistance;
  };
  static std::vector<Marked> all;  // static to reuse its memory
  all.clear();
  const glm::vec3 eye = Camera::Main()->object().Position();
  for (const Ref<Character>& player : ActivePlayers()) {
    // Marks are created when first needed and then reused. The count of players gathered so far is
    // the index of the next unused mark.
    if (all.size() == observerNums.size()) observerNums.push_back(ObseverTopviewItem.Make(numbers));
    all.push_back({player, observerNums[all.size()], glm::distance(eye, player->object().Position())});
  }
  // Marks left over from a time with more players.
  for (size_t i = all.size(); i < observerNums.size(); ++i) Hide(observerNums[i]);
  // The nearest players come first because earlier marks take their places first; in a crowd, the
  // distant ones lose their names.
  std::sort(all.begin(), all.end(),
            [](const Marked& a, const Marked& b) { return a.cameraDistance < b.cameraDistance; });
  // Starts each frame from the places of the goals, so that the marks avoid them too and last
  // frame's places are forgotten.
  marks = InGameUI::instance->goals->Places();
  // Mark() has to come last in the condition: for the dead and for the watched player it is
  // skipped, so they take up no room.
  for (const Marked& one : all)
    Show(one.mark, one.player->Status.IsAlive() && one.player != Watching::instance->target &&
                       one.mark->Mark(*one.player, fromAbove, marks));
}

// ---- available views

void ObserverUI::Frame() {
  const Ref<Character>& me = Character::MyPlayer;
  if (!me || !me->_observerMove) return;
  if (InputManager::GetKeyDown(KeyEvent::Scope)) Show(HpUI, !HpUI->object().IsActive());
  const ObserverMove& move = *me->_observerMove;
  // In the order of ButtonSelects, which is read with the same index below; a change to one needs
  // the same change in the other.
  const bool lit[] = {move.observerStatus == ObserverMove::free && move.isCanMove,
                      move.ispPnetration,
                      move.observerStatus == ObserverMove::showCharacter,
                      move.observerStatus == ObserverMove::mapcamera,
                      move.observerStatus == ObserverMove::top,
                      HpUI->object().IsActive()};
  for (size_t i = 0; i < ButtonSelects.size(); ++i) Show(ButtonSelects[i], lit[i]);
  Show(Penetration, move.ispPnetration);
}
