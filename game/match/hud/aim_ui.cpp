/*
 * Draws the crosshair and the marks of hits. Every frame it looks for an enemy in the line of
 * fire, and passes a change to ShowEnemy, which switches the name, the sniper marks and the
 * brackets of auto-fire. Both the recoil and the enemy push the bars outwards, so Open and
 * ShowEnemy leave the placing to PlaceBars, which adds the two. Hits come in through ShowHit and
 * run in a routine of their own.
 */
#include "game/match/hud/aim_ui.h"

#include "engine/core/screen.h"
#include "game/common/data/game_optione.h"
#include "game/match/camera/watching.h"
#include "game/match/characters/player_camera.h"
#include "game/match/effects/effect.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/weapons/auto_fire.h"
#include "game/match/weapons/shots.h"
#include "messages/match_rules.h"

COMPONENT(AimUI, Component, AimTop, AimBottom, AimLeft, AimRight, AimCenter, AimSniper, AutoAimObj, BaseTransform,
          AutoAimTrs, marks)

namespace {
const Colour noEnemyColour{0, 1, 0, 1}, enemyColour{1, 0, 0, 1};
constexpr float bracketsOpen = 44, bracketsClosed = 24;  // units
constexpr float sharpWidth = 1280, maxScale = 1.46f;  // screen width below which the crosshair is enlarged; max scale
constexpr float enemySpread = 14, enemyBarLength = .5f;  // over an enemy: units farther out; factor on the length
constexpr std::array<float, AimUI::MarkCount> markSeconds{.2f, .3f, .45f};
}  // namespace

void AimUI::Started() {
  bars = {{{AimTop, {}, {0, 1}}, {AimBottom, {}, {0, -1}}, {AimLeft, {}, {-1, 0}}, {AimRight, {}, {1, 0}}}};
  // The authored positions are the origin of all later movement. They must be read before
  // ShowEnemy below, which already places the bars.
  for (Bar& bar : bars) bar.restPosition = bar.image->object().AnchoredPosition();
  // A width of 1000 pixels gives 1.28, 800 would give 1.6 and is held at 1.46, and from 1280 on
  // the scale stays 1. The inner max avoids a division by zero for a window without width.
  const float scale = std::clamp(sharpWidth / float(std::max(Screen::Pixels().x, 1)), 1.f, maxScale);
  BaseTransform->SetLocalScale({scale, scale, 1});
  Hide(AimCenter);
  ShowEnemy(nullptr);
}
void AimUI::Frame() {
  const Ref<Character>& me = Character::MyPlayer;
  if (!me || !me->_PlayerCamera) return;
  Show(BaseTransform, (!me->isObserver && me->Status.IsAlive()) || Watching::instance->FirstPersonTarget());
  // ShowEnemy is called only on a change, because it opens the brackets anew; called every frame,
  // it would never let them close.
  if (Character* now = me->isObserver ? nullptr : Shots::FindEnemy(*me, MatchRules::gunRange); now != enemy)
    ShowEnemy(now);
  AimColorChange(enemy ? enemyColour : noEnemyColour);
  // When dead, the player sees the crosshair of the watched player, whose recoil is unknown.
  Open(me->Status.IsAlive() ? me->_PlayerCamera->recoil.GetCross() : 0);
}

// ---- the enemy in the crosshair

void AimUI::ShowEnemy(Character* now) {
  if (enemy) enemy->SetActiveNickNameUI(false);
  enemy = now;
  if (enemy) enemy->SetActiveNickNameUI(true);
  const bool showsBrackets = enemy && Character::MyPlayer->_AutoFire->IsOn();
  for (const Ref<Object>& mark : AimSniper) Show(mark, bool(enemy));
  PlaceBars();
  Show(AutoAimObj, showsBrackets);
  // The old routine must stop before the brackets are opened, or it would go on placing them at
  // its own distance.
  closing.Stop();
  PlaceBrackets(bracketsOpen);
  if (showsBrackets) closing = Run(CloseBrackets());
}
void AimUI::PlaceBrackets(float distance) {
  // The order of the corners is top left, top right, bottom left, bottom right.
  for (size_t i = 0; i < AutoAimTrs.size(); ++i)
    AutoAimTrs[i]->SetAnchoredPosition({i % 2 ? distance : -distance, i < 2 ? distance : -distance});
}
Routine AimUI::CloseBrackets() {
  // Each step takes off a part of what is left: at 60 frames a second the first goes from 44 to
  // about 40.3. The brackets are closed after some .12 seconds.
  for (float at = bracketsOpen; at > bracketsClosed; co_await NextFrame())
    PlaceBrackets(at -= at * float(Time::frame) * 5);
}

// ---- appearance

void AimUI::AimColorChange(Colour colour) {
  // Frame asks for a colour every time, so an unchanged one ends here. AimBottom can stand for the
  // others because they are coloured together.
  if (AimBottom->colour == colour) return;
  for (const Bar& bar : bars) bar.image->SetColour(colour);
  AimCenter->SetColour(colour);
}
void AimUI::Open(float spread) {
  // The comparison is with the spread last drawn, not that of the last frame, so slow changes add
  // up: from 10, a spread of 10.3 is skipped and 10.6 is drawn.
  if (std::abs(spread - shownSpread) < .5f) return;  // too small to see, and each change rebuilds the screen
  shownSpread = spread;
  PlaceBars();
}
void AimUI::PlaceBars() {
  const float offset = shownSpread + (enemy ? enemySpread : 0);
  for (const Bar& bar : bars) {
    bar.image->object().SetAnchoredPosition(bar.restPosition + bar.openDirection * offset);
    bar.image->object().SetLocalScale({enemy ? enemyBarLength : 1, 1, 1});
  }
}
void AimUI::SniperZoom(bool on) {
  AimColorChange(on ? enemyColour : noEnemyColour);
  turnOffAim(!on);
}
void AimUI::turnOffAim(bool shown) {
  for (const Bar& bar : bars) Show(bar.image, shown);
}

void AimUI::ShowHit(Mark mark) {
  if (fading) {
    // Marks are ordered by weight, so this holds back a body or head hit while the kill is still
    // visible. Another kill starts the mark again.
    if (mark < Kill && marks[Kill]->IsActive()) return;  // another pellet of a deadly shot
    fading.Stop();
  }
  // A stopped Fade doesn't reach its own Hide, so its mark has to be hidden here.
  for (const Ref<Object>& one : marks) Hide(one);
  fading = Run(Fade(mark));
  static const std::array<Asset<Sound>, MarkCount> sounds{
      Effect::SoundNamed("mark_body"), Effect::SoundNamed("mark_head"), Effect::SoundNamed("mark_kill")};
  if (Game_Optione::HitSoundValue == 1) Effect::Create("Sound2D", sounds[mark]);
}
Routine AimUI::Fade(Mark mark) {
  const Ref<Object> shown = marks[mark];
  Show(shown);
  // Only the kill mark grows, from .8 to full size in .05 seconds; the others skip the loop.
  for (float grown = mark == Kill ? .8f : 1; grown < 1; grown += float(Time::frame) * 4) {
    shown->SetLocalScale({grown, grown, 1});
    co_await NextFrame();
  }
  shown->SetLocalScale(glm::vec3(1));
  co_await Seconds(markSeconds[mark]);
  Hide(shown);
}
