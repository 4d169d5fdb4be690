/*
 * Fills the rows of the kill feed and the large line about the player's own death. AddKillLog()
 * picks a row, has Init() fill it and then shows it. Showing it enables it, and that starts the
 * three seconds after which it hides itself and is free again.
 */
#include "game/match/hud/kill_log_ui.h"

#include "game/match/characters/faces.h"
#include "game/match/characters/name_label.h"
#include "game/match/hud/weapon_pictures.h"

COMPONENT(KillLogItem, Component, weaponImg, uiKiller, uiVictim, own, face, weaponSize)
COMPONENT(KillLogUI, Component, killLogItems, deathLogObj)

static Colour ColourOf(const Character& player) {
  switch (player.GetTeamFlag()) {
    case eTEAMFLAG::REDTEAM:
      return {1, 0, 0, 1};
    case eTEAMFLAG::BLUETEAM:
      return {0, 0, 1, 1};
    default:
      return {200 / 255.f, 200 / 255.f, 200 / 255.f, 1};
  }
}

void KillLogItem::Init(const Character& killer, const Character& victim, const std::string& weapon) {
  const bool isThrown = IsThrown(weapon);
  uiKiller->SetText(killer.Nickname);
  uiKiller->SetColour(ColourOf(killer));
  if (uiVictim) {
    uiVictim->SetText(NameOf(victim));
    uiVictim->SetColour(ColourOf(victim));
  }
  weaponImg->SetSprite(WeaponOutline(isThrown ? "M67_Grenade" : weapon));
  // Thrown weapons share one square picture, 70 by 70 instead of 200 by 100 before scaling.
  weaponImg->object().SetSize((isThrown ? glm::vec2(70) : glm::vec2(200, 100)) * weaponSize);
  Show(own, killer.IsMine || victim.IsMine);
  if (face) face->SetSprite(FaceOf(killer.Nickname));
}
void KillLogItem::Enabled() { Run(HideLater()); }
Routine KillLogItem::HideLater() {
  co_await Seconds(3);
  Hide(this);
}

void KillLogUI::Created() {
  for (const Ref<KillLogItem>& line : killLogItems) Hide(line);
  Hide(deathLogObj);
}
void KillLogUI::AddKillLog(Character* killer, Character& dead, const std::string& weapon) {
  auto line =
      std::find_if(killLogItems.begin(), killLogItems.end(), [](auto& one) { return !one->object().IsActive(); });
  if (line == killLogItems.end()) Hide(*(line = killLogItems.begin()));  // restarts its timer
  (*line)->Init(killer ? *killer : dead, dead, weapon);
  Show(*line);
  // The large line needs a killer other than the player. Without a killer, the feed names the dead
  // player on both sides.
  if (!dead.IsMine || !killer || killer == &dead) return;
  // Hidden first, so that a line still visible from an earlier death is enabled anew and gets its
  // full time.
  Hide(deathLogObj);
  deathLogObj->Init(*killer, dead, weapon);
  Show(deathLogObj);
}
