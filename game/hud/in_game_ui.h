#pragma once
#include "engine/ui/widgets.h"
#include "game/hud/aim_ui.h"
#include "game/hud/joy_stick_ui.h"
#include "game/hud/mission_ui.h"
#include "game/hud/option_ui.h"
#include "game/hud/score_panels.h"
#include "game/hud/weapon_panels.h"
#include "game/ui/ui_base.h"

// The screen of a match: what hands and eyes need, in panels of their own.
struct InGameUI : UIBase {
  static inline Ref<InGameUI> instance;

  Maybe<AimUI> aimUI;
  Maybe<JoyStickUI> joystickUI;
  Maybe<WeaponInfoUI> weaponInfoUI;
  Maybe<WeaponChangeUI> weaponChangeUI;
  Maybe<GrenadeModeUI> grenadeModeUI;
  Maybe<ScoreUI> scoreUI;
  Maybe<MiniScoreUI> miniScoreUI;
  Maybe<KillLogUI> killLogUI;
  Maybe<OptionUI> optionUI;
  Maybe<MissionUI> missionUI;
  Maybe<Label> mapName;
  Maybe<Object> zoomBtn, pickupBtn;
  bool isZoomBtnActive = true;
  float RadioSound = 1;
  int HitSound = 1;

  void OnCreate() override;
  void OnOpen() override;
  void BackToLobby();

  void Damage(bool) {}
  void Death() {}
  void Revive(bool /*isMine*/, int /*hp*/) {}
  void SetAttakedPos(float /*part of a half turn*/, bool /*isLeft*/) {}
  void SetKillMarkUI(bool /*isHead*/) {}
  void SetToggleBtn(bool /*sit*/, bool /*walk*/) {}
  void FlashBang(float /*time*/, float /*power*/) {}
  void FlashOff() {}
  void ChangeFireIcon(bool /*isFire*/) {}  // else: watching
  void UpdateLatency(int /*milliseconds*/) {}
  void CreateNoticeObject(const std::string& /*text*/) {}
  void InGameChattingSetting(bool /*shown*/) {}
  void SetRoundWin(bool /*shown*/, eTEAMFLAG) {}
  void SetAssaultScope(bool /*isSniper*/, const std::string& /*weapon*/) {}
};
