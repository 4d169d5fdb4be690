/*
 * Shows a text, chosen by its number, in the HUD's ResultMessage and hides it after three seconds;
 * without a HUD or a ResultMessage, the call does nothing.
 */
#include "game/match/hud/mission_ui.h"

#include "game/common/data/text_language.h"
#include "game/match/hud/in_game_ui.h"

COMPONENT(MissionUI, Component, BlastingMissionTimer, BombInstall, BombRemoval, PlunderObjBtn, PlunderImg,
          ResultMessage, Blue_BlastingMissionBar, Red_BlastingMissionBar, Blue_BlastingMissionMessage,
          Red_BlastingMissionMessage, T_sec, BombTimerBg)

void MissionUI::ShowResoultMessage(int text) {
  if (!InGameUI::instance) return;
  MissionUI& panel = *InGameUI::instance->missionUI;
  if (!panel.ResultMessage) return;
  // The routine of the previous message would otherwise hide the new one too early.
  panel.message.Stop();
  panel.message = panel.Run(panel.ShowMessage());
  TextLanguage& words = *panel.ResultMessage->GetInDescendants<TextLanguage>();
  words.value = text;
  words.SetText();
}
Routine MissionUI::ShowMessage() {
  Show(ResultMessage);
  co_await Seconds(3);
  Hide(ResultMessage);
}
