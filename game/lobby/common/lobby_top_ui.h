#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/common/shop_target.h"

// What a player does while away from the room screen; shown to the others in the room.
ENUM(TapNumber, uint8_t, Inventory = 4, Replay, GameRoomShop, Capsule, Emblem, None)

struct ChattingSystem;
struct LobbyScreen;
struct SideMenu;

// The bar above all lobby screens: money, menu, back button and notices.
struct LobbyTopUI : UIBase {
  Ref<Object> bottomMenu, buttomRightMenu, propertyBox, menuBox, exitBtn, corner, defultChattingBox;
  Ref<SideMenu> sideMenu;
  Ref<Label> exitButtonText;
  Ref<ChattingSystem> chattingObj;

  void OnCreate() override;
  void OnOpen() override;
  void Frame() override;

  void OnClick_Menu(bool forced);  // toggles the side menu; forced = only closes it

  // Targets of the bar's buttons. A menu screen replaces the previous one.
  void OpenScreen(ScreenName screen) override;
  void Choose(const ScreenName& type);  // the first step of opening any screen from the menu
  void OnClick_Shop();
  void OnClick_Event();
  void OnClick_Inventory();
  void OnClick_BattlePass();
  void OnClick_Discount();
  void OnClick_WarHorseEvent();  // the season's event
  void OnClick_MailBox();
  void OnClick_GotoWaitingRoom();
  void OnClick_Back();
  void LeaveEnterRoom();  // called after the room screen has closed

  // Money and notification marks, from the player's record.
  Ref<Label> uiGold, uiClanCoin, uiCash, remainMailText, remainMailText2;
  Ref<Object> topFriendAlarmObj, menuAlarm, attendanceNoticeObj, passNoticeObj;

  bool IsIdle() const;                                                      // only the home screen is showing
  bool IsAwaited(const ScreenName& type) const { return awaited == type; }  // the player has chosen it

  std::vector<Routine> pending;  // begin when the bar opens; see RunInLobby

  // Notices.
  Ref<Object> noticePoint;
  void CreateNoticeObject(const std::string& text, bool is_center);

  void OnClick_Recharging(eCashItemType wanted) { OpenShop(wanted); }
  void OpenShop(ShopTarget way);
  ShopTarget shopTarget = eShopType::Capsule;  // page that the shop opens with

 private:
  bool IsAtHome() const;  // the player has opened nothing above the home screen
  void OnScreenOpening(const ScreenName& type, bool isOpenAlready);
  void CloseMenuScreens(const LobbyScreen& above);
  void LayoutFor(const LobbyScreen& screen);
  void UpdateBackButton();
  void UpdateMoney();
  void UpdateMarks();
  bool BeginOpening(const ScreenName& type);
  void ReturnToPrevious();
  Routine Await();
  Routine OpenInventory();
  Routine GoBack();

  ScreenName awaited;                       // chosen, but not open yet
  int choices = 0;                          // so far; the player may choose the same screen again after a timeout
  std::array<int, 3> money = {-1, -1, -1};  // currently displayed
};
