#pragma once
#include "engine/core/steps.h"
#include "engine/ui/widgets.h"
#include "game/data/user_info.h"
#include "game/lobby/experience_ui.h"
#include "game/ui/ui_base.h"

// The lobby's home: who the player is, with the character that stands in the yard. Opening it is the entry of the
// lobby. The character follows the player to other screens.
struct Lobby_MainUI : UIBase {
  Ref<Image> Rank, Emblem, Title;
  Ref<Label> PlayerName, ChannelText, ServerText, characterNameText, WebShopID;
  Ref<Object> webShopBox, create;
  Ref<ExperienceUI> ExpUI;

  void OnCreate() override;
  void OnOpen() override;
  void ShowChannel();  // after the player has gone to another server or channel
  void UserInfoSetting();
  void NickNameChenage();
  void NickNameColorChange();
  void ShowWebShop();
  void TouchWebShop();
  void EventPagePopup();
  void OnClick_MakeRoom();
  void OnClick_ProfileEmblem(bool isEmblem);
  void OnClick_MyProfileOn();
  void OnClick_GotoTutorialRractice();  // into the tutorial's practice match

  // The character.
  enum class Page { None, MainLobby, Shop, Inventory, Profile, Weapons, Settings, Described };
  Ref<Object> characterObj, characterObjBottom;  // and what marks its place on the ground
  Ref<Object> profileCharObj;                    // somebody else's, for the profile card
  static Steps MakeCharacter();                  // before the home opens
  void ViewCharacter(bool destroyCheck);
  void CreateCharacter(const std::string& name);  // unless it is there
  void SpawnCharacter(const std::string& name, bool destroyCheck);
  void SpawnProfile(const std::string& name, const std::string& weaponCode, const std::vector<std::string>& itemcodes);
  void DestroyProfileObj();
  void CharacterObjSetting(Page page, bool isMyProfile);
  Page CharacterPage() const { return page; }
  void CharacterObjOnOff(bool on);
  void Frame() override;  // turns it under the finger

 private:
  void AskForTheLobby();
  void GoOn();
  Routine BackIntoRoom();
  Routine GoToPractice();
  Running practice;
  Page page = Page::MainLobby;
  Ref<Object> turned;
  float dragFrom = 0;
  bool dragged = false;
};
