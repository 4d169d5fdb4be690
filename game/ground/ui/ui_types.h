#pragma once
#include "engine/core/type.h"

ENUM(eUIGroup, int, All, Lobby, TopMenu, InGame, Camera, PopUp)

// Every screen by the name of its class and template. Members that end in _Begin and _End only part the groups.
ENUM(eUItype, int, None, Lobby_Begin, LoginUI, ChannelSelectUI, ServerSelectUI, Lobby_MainUI, Lobby_PlayerInfoUI,
     Lobby_EnterRoomUI, Lobby_WaitingRoomUI, Lobby_LobbyRoomUI, ButtonSettingUI, RankingUI, TopMenu_Begin, LobbyShopUI,
     Lobby_EventPageUI, EmbleUI, InventoryUI, ExperienceUI, Lobby_OptionUI, LobbyClanUI, LobbyFriendsUI, LobbyMailUI,
     Lobby_BattlePass, TopMenu_End, Lobby_End, InGame_Begin, InGameUI, ChattingUI, ResponUI, AttackedUI, InGame_End,
     PopUp_Begin, LobbyTopUI, NoticeUI, Popup_TextUI, Popup_CreateRoomUI, Popup_RandomWeaponUI, Popup_WeaponInfoUI,
     Popup_PartsInfoUI, Popup_InviteUI, Popup_InviteMessageUI, Popup_UserProfileUI, Popup_SelectForcedExitUI,
     Popup_ForcedExitMessageUI, Popup_SelectMapUI, Popup_QuickStartUI, Popup_Info, Popup_RepurchaseButton,
     InventoryDestoryPopup, InventoryRepairPopup, InventorySellPopup, InventoryViewPopup, Popup_BuyCoupon,
     Popup_RewardResultMessageUI, Popup_SupplyBoxMessageUI, Popup_BuyCoin, Popup_SelectClanInfoUI,
     Popup_ClanUserProfileUI, Popup_Clan_Invite, Popup_Create_Nickname, Popup_Account_withdrawal, Popup_Friend_Invite,
     Popup_LoadingUI, Popup_Friend_Delete, Popup_Emblem_TItle_RewardUI, ResultUI, Popup_RankUPUI, Popup_RoomPasswordUI,
     Tutorial_Manager, Popup_PurchaseAll, Popup_SupplyKeyAcquisition, StopWnd, Popup_ItemUse, Popup_NoticeText,
     Popup_ColorCodeName, Popup_Inquire, Popup_PercentagePage, Popup_Country_Change, DrawProbabilityUI,
     Popup_Withdrawal, Popup_Event, Popup_XmasSocksAcquisition, Popup_WarhorseCoinGet, Popup_ExchangeEvent,
     Popup_Notice, inGameTestUI, PopUp_End, RUI_Begin, TitleUI, LoadingUI, Popup_ReadyTextUI, InspectionUI, TextUI,
     DownloadUI, WebView_Canclebutton, WebViewController, TeamsOfServiceUI, Popup_BanNoticeUI, RUI_End)
