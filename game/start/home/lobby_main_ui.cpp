#include "game/start/home/lobby_main_ui.h"

#include "engine/input/typing.h"
#include "game/common/data/texts.h"
#include "game/common/data/tutorial.h"
#include "game/common/network/ask.h"
#include "game/common/platform/analytics.h"
#include "game/common/platform/java_plugin.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/button_sound.h"
#include "game/lobby/channels/channel_names.h"
#include "game/lobby/clans/own_clan.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/events/discount_popup.h"
#include "game/lobby/inventory/unusable.h"
#include "game/lobby/people/emble_ui.h"
#include "game/lobby/people/profile.h"
#include "messages/channels.h"
#include "messages/clans.h"
#include "messages/friends.h"
#include "messages/lobby.h"
#include "messages/match_start.h"
#include "messages/rooms.h"

struct Lobby_EnterRoomUI;
struct Popup_ForcedExitMessageUI;
struct Tutorial_Manager;

COMPONENT(Lobby_MainUI, UIBase, Rank, Emblem, Title, PlayerName, ChannelText, ServerText, characterNameText, WebShopID,
          webShopBox, create, ExpUI, TouchWebShop, OnClick_ProfileEmblem, OnClick_MyProfileOn)

void Lobby_MainUI::OnCreate() {
  TLanguageManager::changed.Add(this, [this] { ShowPlayer(); });
}
void Lobby_MainUI::OnOpen() {
  const bool hasJustSignedIn = std::exchange(UserInfo::MutableUser().login_client_loading, false);
  UIManager::OpenUI<LobbyTopUI>();
  UIManager::GetUI(ScreenOf<LoadingUI>(), true)->object().SetLast();
  ShowPlayer();
  RequestLobbyData();
  WeaponDurationCheck();  // may choose another weapon, which the character then holds
  LobbyCharacter::Instance()->ViewCharacter(false);
  Run(ShowNextScreen(hasJustSignedIn));
}

void Lobby_MainUI::RequestLobbyData() {
  const LobbyUserData& user = UserInfo::User();
  Send(UserListInChannelReq{user.my_channel, true});
  Send(MessengerExMessengerOpen{});
  if (user.HasClan()) {
    Send(ClanInfoReq{});
    Run(UpdateClanMembers());
  }
  Send(EmblemStateReq{});
  Send(PlatformDeviceNumberReq{JavaPlugin::GetUniqueIdntifier()});
  Analytics::LogEvent("g_enter_lobby",
                      {{"g_user_id", std::to_string(user.my_usn)}, {"af_level", std::to_string(user.rank)}});
}

// Returns to the room from which the last match began, or stays here.
Routine Lobby_MainUI::ShowNextScreen(bool hasJustSignedIn) {
  GameRoomData& room = UserInfo::Room();
  Run(AddEarnings());
  if (room.room_id && !room.isquick_match && !Tutorial::IsTutorial()) co_return void(Run(ReturnToRoom()));
  const bool isKicked = std::exchange(room.isKicked, false);
  Send(EndClientLoadingReq{});  // the servers reply with what the last match has brought, even if the player left it
  if (room.room_id) {
    const Expected left(LeaveRoomAck::id);
    Send(LeaveRoomReq{});
    room.isquick_match = false;
    const double deadline = Time::now + .5;  // enough for a new rank to arrive, which is shown first
    co_await Until([&] { return left || Time::now > deadline; });
  }
  LoadSceneManager::tutorialCheck = false;
  UIManager::CloseUI<LoadingUI>();
  if (isKicked) UIManager::OpenUI(ScreenOf<Popup_ForcedExitMessageUI>());
  if (Tutorial::IsTutorial()) UIManager::OpenUI(ScreenOf<Tutorial_Manager>());
  else if (hasJustSignedIn) Run(ShowOffersOnReturn());
  else RequestOffers();
}

// Adds the earned experience and SP while the player is watching, after news such as a new rank have been shown.
Routine Lobby_MainUI::AddEarnings() {
  constexpr float delay = .6f, duration = 1.2f;  // seconds
  LobbyUserData& user = UserInfo::MutableUser();
  const auto isWatching = [] {
    return !UIManager::IsOpen<LoadingUI>() && UIManager::GetUI<LobbyTopUI>(true)->IsIdle();
  };
  for (float elapsed = 0; elapsed < delay; co_await NextFrame())
    elapsed = isWatching() ? elapsed + float(Time::frame) : 0;
  const int sp = user.earnedSp, points = user.earnedPoints;
  if (!sp && !points) co_return ExpUI->Init();  // already added on another screen, or nothing was earned
  PlayLobbySound("earned");
  for (float remaining = duration; remaining > 0; remaining -= float(Time::frame), co_await NextFrame()) {
    user.earnedSp = std::min(user.earnedSp, int(float(sp) * remaining / duration));
    user.earnedPoints = std::min(user.earnedPoints, int(float(points) * remaining / duration));
    ExpUI->Init();
  }
  user.earnedSp = user.earnedPoints = 0;
  ExpUI->Init();
}
// The room opens by itself behind the loading screen, unless it is gone.
Routine Lobby_MainUI::ReturnToRoom() {
  UIManager::GetUI<LobbyTopUI>(true)->OnClick_GotoWaitingRoom();
  for (Timeout timeout; !UIManager::IsOpen<Lobby_EnterRoomUI>(); co_await NextFrame()) {
    const bool kicked = !UserInfo::Room().room_id;
    if (!kicked && !timeout.IsOver()) continue;
    if (!kicked) {  // the server may still list the player in the room
      Send(LeaveRoomReq{});
      OpenTextUI(Texts::notice, Texts::roomGone);
    }
    UserInfo::Room().Init();
    Send(EndClientLoadingReq{});  // otherwise sent by the room
    UIManager::CloseUI<LoadingUI>();
    co_return;
  }
}

// ---- the player's profile

void Lobby_MainUI::Frame() {
  const LobbyUserData& user = UserInfo::User();
  const LobbyCharacter& character = *LobbyCharacter::Instance();
  Show(create, character.CharacterPage() != LobbyCharacter::Page::Settings);  // they don't cover the button
  Player now = {.nick = user.nick,
                .colour = user.color_codename,
                .character = character.name,
                .webShop = user.webShopId,
                .rank = user.rank,
                .emblem = user.current_emblem_define_id,
                .title = user.current_title_define_id,
                .server = user.my_server,
                .channel = user.my_channel,
                .channelType = user.my_channel_type,
                .emblems = user.xq_emblem.size(),
                .titles = user.xq_title.size()};
  if (now == shown) return;
  shown = std::move(now);
  ShowPlayer();
}
void Lobby_MainUI::ShowPlayer() {
  const LobbyUserData& user = UserInfo::User();
  const auto show = [&](Image& image, int chosen, const auto& owned, const char* kind) {
    const bool has = std::any_of(owned.begin(), owned.end(), [&](auto& one) { return one.define_id == chosen; });
    if (!chosen || has) ShowPicture(image, GetBadge(chosen, kind));
  };
  PlayerName->SetText(user.nick);
  PlayerName->SetColour(NicknameColour(user.color_codename));
  ShowPicture(*Rank, GetImage(user.rank, "RankImage", 120));
  show(*Emblem, user.current_emblem_define_id, user.xq_emblem, "EmblemImage");
  show(*Title, user.current_title_define_id, user.xq_title, "TitleImage");
  ExpUI->Init();
  characterNameText->SetText(LobbyCharacter::Instance()->name);
  ServerText->SetText(MyServerName());
  ChannelText->SetText(MyChannelName());
  Show(webShopBox, !user.webShopId.empty());
  WebShopID->SetText(user.webShopId.empty() ? "NoHaveWebShopID" : user.webShopId);
}

void Lobby_MainUI::TouchWebShop() {
  const std::string& id = UserInfo::User().webShopId;
  Clipboard::SetText(id.empty() ? "No Have WebShop" : id);
  JavaPlugin::ShowToastMessage("Copied to Clipboard");
}

void Lobby_MainUI::OnClick_ProfileEmblem(bool isEmblem) {
  UIManager::GetUI<LobbyTopUI>(true)->OpenScreen(ScreenOf<EmbleUI>());
  if (auto all = UIManager::GetOpen<EmbleUI>()) all->TouchTopMenu(isEmblem ? 0 : 1);
}
void Lobby_MainUI::OnClick_MyProfileOn() { ShowProfile(UserInfo::User().nick); }
