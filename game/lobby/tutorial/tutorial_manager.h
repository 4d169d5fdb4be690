#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/ui_manager.h"
#include "game/lobby/tutorial/spotlight.h"
#include "game/lobby/tutorial/tutorial.h"
#include "messages/records.h"

// Leads a new player by the hand. The instructor says what comes next; then a pointer shows what to press, by what is
// open now: whoever goes elsewhere is led from there.
struct Tutorial_Manager : UIBase {
  enum Panel { ToShop, ToGoods, ToLobby, ToEmblems, FirstEmblem, FirstTitle, FirstPage, Start = 11, Done, ToMatch };
  std::array<Ref<Object>, 14> TutorialArray;
  Ref<Spotlight> goods;
  Ref<Object> Instructor_Img, NoticeUI, skip;
  Ref<Label> SpeechBubble, Title, text;

  void OnCreate() override;
  void OnOpen() override;  // she speaks
  void Frame() override;
  void InstructorOff();
  void Tutorial_NextStageOpen();
  void Tutorial_WeaponShopEnd();  // he has bought one
  void Tutorial_emblem_Equip();
  void Tutorial_title_Equip();

  void OnClick_GotoTutorialRractice();  // into the practice match

  // There.
  void Tutorial_IngameInfo();
  void IngameStage(int page);  // shows the page after it
  void IngameStageSave();
  void IngameStageEnd();
  void IngameExit();

  void StopTheTutorial();
  void Btn_Continue() { Hide(NoticeUI); }
  void Btn_Stop();

 private:
  void Show(int panel);  // alone; -1: none
  int Next();
  int LeadToGoods();
  void Become();
  void Hold(const XQ_ITEM& item);
  int LeadToBadge();
  void FollowMatch();
  void HoldMatch(bool on);
  Routine GoToPractice();
  Routine HideStart();
  Running practice;
  bool isOver = false;  // the stage, but for the way back
};
