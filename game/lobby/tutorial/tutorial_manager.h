#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/tutorial/spotlight.h"
#include "game/lobby/tutorial/tutorial.h"
#include "messages/records.h"

// Guides new players. The instructor explains the next step; then a pointer shows what to press. That depends on the
// open screens, so players who go elsewhere are guided from there.
struct Tutorial_Manager : UIBase {
  enum Panel { ToShop, ToGoods, ToLobby, ToEmblems, FirstEmblem, FirstTitle, FirstPage, Start = 11, Done, ToMatch };
  std::array<Ref<Object>, 14> TutorialArray;
  Ref<Spotlight> goods;
  Ref<Object> Instructor_Img, NoticeUI, skip;
  Ref<Label> SpeechBubble, Title, text;

  void OnCreate() override;
  void OnOpen() override;  // starts with the instructor's text
  void Frame() override;
  void InstructorOff();
  void Tutorial_NextStageOpen();
  void Tutorial_WeaponShopEnd();  // after a weapon was bought
  void Tutorial_emblem_Equip();
  void Tutorial_title_Equip();

  void OnClick_GotoTutorialRractice();  // starts the practice match

  // In the practice match.
  void Tutorial_IngameInfo();
  void IngameStage(int page);  // shows the page after it
  void IngameStageSave();
  void IngameStageEnd();
  void IngameExit();

  void StopTheTutorial();
  void Btn_Continue() { Hide(NoticeUI); }
  void Btn_Stop();

 private:
  void Show(int panel);  // shows only this panel; -1 = none
  int NextPanel();
  int GuideToGoods();
  void SwitchToBoughtCharacter();
  void EquipBoughtWeapon(const XQ_ITEM& item);
  int GuideToBadge();
  void CheckTargets();
  void BlockMatchInput(bool on);
  Routine GoToPractice();
  Routine HideStart();
  RoutineHandle practice;
  bool isStageDone = false;  // the stage is finished, except for the way back
};
