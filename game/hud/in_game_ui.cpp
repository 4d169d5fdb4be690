#include "game/hud/in_game_ui.h"

#include "game/data/util.h"
#include "game/ui/ui_manager.h"

COMPONENT(MissionUI, Component, BlastingMissionTimer, BombInstall, BombRemoval, PlunderObjBtn, PlunderImg, ResultMessage,
          Blue_BlastingMissionBar, Red_BlastingMissionBar, Blue_BlastingMissionMessage, Red_BlastingMissionMessage, T_min, T_sec,
          BombTimerBg)
COMPONENT(InGameUI, UIBase, aimUI, hpUI, joystickUI, weaponInfoUI, weaponChangeUI, grenadeModeUI, scoreUI, miniScoreUI, killLogUI, optionUI,
          missionUI, textToSpeechUI, ObserverUI, uiEmblem, uiTitle, uiRank, killMarkUI, flashUI, fireUI, uiNickName, uiLatency, fps,
          deathFilterUI, zoomBtn, pickupBtn, noticeTr, WinTeamTr, attackedTr, Group, chattingButton, chattingWindowObj, SettingButtons,
          SelectedButtons, ScopeUIs, OnClick_OptionUI, OnClick_ScoreUI)

// Thumbs have buttons, a keyboard has its keys written beside what they do.
static void FitToDevice(Object& in) {
  if (in.name == "touches") in.SetActive(Util::IsMobile());
  if (in.name == "keys") in.SetActive(Util::IsPC());
  for (Object* below : in.Children()) FitToDevice(*below);
}

void InGameUI::OnCreate() {
  UIBase::OnCreate();
  instance = this;
  FitToDevice(object());
}
void InGameUI::OnOpen() {
  UIBase::OnOpen();
  UIManager::CloseUI(eUItype::LoadingUI);
}
void InGameUI::OnClick_OptionUI() { optionUI->SetModuleOnOff(!optionUI->module->IsActive()); }
void InGameUI::OnClick_ScoreUI() { Show(scoreUI, !scoreUI->object().IsActive()); }
