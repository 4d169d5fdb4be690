/*
 * Counts kills and shows the matching picture with its sound. Each call restarts ShowMark(), which
 * shrinks the picture to its normal size, hides it and finally ends the row of kills.
 */
#include "game/match/hud/kill_mark_ui.h"

#include "game/common/data/game_optione.h"
#include "game/common/ui/ui_base.h"
#include "game/match/effects/effect.h"

COMPONENT(KillMarkUI, Component, mark)

void KillMarkUI::SetKillMarkUI(bool isHead) {
  if (Game_Optione::KilleffectValue == 0) return;
  struct Praise {
    const char *picture, *sound;
  };
  constexpr Praise praises[] = {
      {}, {}, {"Kill_Doublekill", "doublekill"}, {"Kill_Multikill", "multikill"}, {"Kill_Tarvic", "tarvic"}};
  // A headshot does not add to the count. The third counted kill gives Kill_Multikill; from the
  // fourth on it stays at Kill_Tarvic.
  if (!isHead) ++kills;
  Praise praise = praises[std::clamp(kills, 0, 4)];
  if (isHead && kills <= 1) praise = {"Kill_Head", "headshotkill"};
  if (praise.picture) {
    if (const auto picture = UIBase::GetShopImage("Ingame", praise.picture, false)) mark->SetSprite(picture);
    Effect::Create("Sound2D", praise.sound, nullptr, 0, Effect::SoundType::Radio);
    Show(mark);
  }
  // Restarting also postpones the reset of kills, which comes about 3.1 seconds after the last
  // call: .125 for shrinking, then 2 and 1.
  shown.Stop();
  shown = Run(ShowMark());
}
Routine KillMarkUI::ShowMark() {
  for (float size = 1.2f; size > 1; size -= float(Time::frame) * 1.6f) {
    mark->object().SetLocalScale({size, size, 1});
    co_await NextFrame();
  }
  co_await Seconds(2);
  Hide(mark);
  co_await Seconds(1);
  kills = 0;
}
