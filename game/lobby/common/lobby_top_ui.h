#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/ui_manager.h"
#include "game/lobby/common/shop_way.h"

// What the player does instead of waiting in the room; the others see it.
ENUM(TapNumber, uint8_t, Inventory = 4, Replay, GameRoomShop, Capsule, Emblem, None)

struct ChattingSystem;
struct LobbyScreen;
struct SideMenu;

// The bar over all screens of the lobby: money, menu, the way back, notices.
struct LobbyTopUI : UIBase {
  Ref<Object> bottomMenu, buttomRightMenu, propertyBox, menuBox, exitBtn, corner, defultChattingBox;
  Ref<SideMenu> sideMenu;
  Ref<Label> exitButtonText;
  Ref<ChattingSystem> chattingObj;

  void OnCreate() override;
  void OnOpen() override;
  void Frame() override;

  void OnClick_Menu(bool forced);  // opens or closes the menu at the side; forced: closes it

  // Where its buttons lead. A screen of the menu takes the place of the one before.
  void OpenScreen(ScreenName screen) override;
  void OnClick_Shop();
  void OnClick_Event();
  void OnClick_Inventory();
  void OnClick_BattlePass();
  void OnClick_Discount();
  void OnClick_WarHorseEvent();  // the event of the season
  void OnClick_MailBox();
  void OnClick_GotoWaitingRoom();
  void OnClick_Back();
  void LeaveEnterRoom();  // the room has closed and left the way back

  // Money and marks, as the player's record has them.
  Ref<Label> uiGold, uiClanCoin, uiCash, remainMailText, remainMailText2;
  Ref<Object> topFriendAlarmObj, menuAlarm, attendanceNoticeObj, passNoticeObj;

  bool IsIdle() const;                     // the player looks at the home, and at nothing over it
  bool IsAwaited(const ScreenName& type);  // the player has chosen it, and now there is something to show; true once

  // Notices.
  Ref<Object> noticePoint;
  void CreateNoticeObject(const std::string& text, bool is_center);

  void OnClick_Recharging(eCashItemType wanted) { OpenShop(wanted); }
  void OpenShop(ShopWay way);
  ShopWay shopWay = eShopType::Capsule;  // what the shop opens with

 private:
  void ScreenOpens(const ScreenName& type, bool isOpenAlready);
  void CloseMenuScreens();
  void LayoutFor(const LobbyScreen& screen);
  void NameWayBack();
  void UpdateMoney();
  void UpdateMarks();
  bool Choose(const ScreenName& type);
  void BeforeMoveTap(TapNumber tab);
  void ShowLastAgain();
  Routine CloseOthers(ScreenName chosen);
  Routine OpenInventory();
  Routine GoBack();

  ScreenName awaited;
  Running inven;
  std::array<int, 3> money = {-1, -1, -1};  // as shown
};
