#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"
#include "game/match/hud/aim_ui.h"
#include "game/match/hud/button_layout.h"
#include "game/match/hud/flash_ui.h"
#include "game/match/hud/goal_mark.h"
#include "game/match/hud/grenade_mode_ui.h"
#include "game/match/hud/hp_ui.h"
#include "game/match/hud/hurt_from_ui.h"
#include "game/match/hud/in_game_chatting.h"
#include "game/match/hud/kill_log_ui.h"
#include "game/match/hud/kill_mark_ui.h"
#include "game/match/hud/mini_score_ui.h"
#include "game/match/hud/mission_ui.h"
#include "game/match/hud/observer_ui.h"
#include "game/match/hud/option_ui.h"
#include "game/match/hud/scopes.h"
#include "game/match/hud/score_ui.h"
#include "game/match/hud/text_to_speech_ui.h"
#include "game/match/hud/weapon_change_ui.h"
#include "game/match/hud/weapon_info_ui.h"

// The HUD of a match, divided into panels.
struct InGameUI : UIBase {
  static inline Ref<InGameUI> instance;

  Ref<AimUI> aimUI;
  Ref<Scopes> scopes;
  Ref<FlashUI> flashUI;
  Ref<HurtFromUI> hurtFromUI;
  Ref<KillMarkUI> killMarkUI;
  Ref<HPUI> hpUI;
  Ref<WeaponInfoUI> weaponInfoUI;
  Ref<WeaponChangeUI> weaponChangeUI;
  Ref<GrenadeModeUI> grenadeModeUI;
  Ref<ScoreUI> scoreUI;
  Ref<MiniScoreUI> miniScoreUI;
  Ref<KillLogUI> killLogUI;
  Ref<OptionUI> optionUI;
  Ref<MissionUI> missionUI;
  Ref<GoalMarks> goals;
  Ref<TextToSpeechUI> textToSpeechUI;
  Ref<InGameChatting> chattingSystem;
  Ref<Object> ObserverUI;
  Ref<ObserverHpUI_Item> watchedUI;  // the player who is being watched
  Ref<PlayerCard> player;
  Ref<Image> fireUI;
  Ref<Label> uiLatency;
  Ref<Object> deathFilterUI, zoomBtn, pickupBtn, noticeTr, WinTeamTr, chattingButton, chattingWindowObj, voiceKey;
  std::array<Ref<Object>, 17> SettingButtons;  // by eGameButtonType
  enum Held { Crouch, Walk, Fire, Jump, Reload, Plant, Defuse, Loot, Reverse, OtherFire, HeldCount };
  std::array<Ref<Object>, HeldCount> SelectedButtons;   // lit while a button is held
  bool isZoomBtnActive = true, isSlotBtnActive = true;  // not hidden in the player's button layout

  void OnCreate() override;
  void OnOpen() override;
  void Frame() override;
  void SetButtonPosition();  // the touch buttons, as the player has arranged them
  void OnClick_OptionUI();
  void OnClick_ScoreUI();
  void OnClick_ChattingOnOff();
  bool ClosePanels();       // chat, quick messages and weapon sets; false if none was open
  bool NeedsMouse() const;  // for one of these panels
  void CheckFireButton1(bool first) { isFireButton1 = first; }

  // What happens to the player's character.
  void Damage(bool light);
  void Death();
  void Revive(int hp);
  void ChangeFireIcon(bool isFire);  // false = icon for watching

  // Messages to the player.
  void UpdateLatency(int milliseconds);
  void CreateNoticeObject(const std::string& text);
  void InGameChattingSetting(bool shown);
  void SetRoundWin(bool shown, eTEAMFLAG winner);

 private:
  void Listen();
  ButtonLayout AuthoredLayout() const;
  void SetUserInfo();
  void SetObserver();
  void HideFightButtons();
  void OfferChat(bool offered);
  void ShowChat(bool shown);
  void ShowHeldKeys();
  void ShowOwnBody();
  void ShowWatched();
  Routine SetUpChat();

  bool isFireButton1 = true;
  std::optional<ButtonLayout> defaultLayout;
};
