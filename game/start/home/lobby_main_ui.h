#pragma once
#include "engine/ui/widgets.h"
#include "game/common/data/user_info.h"
#include "game/common/ui/ui_base.h"
#include "game/start/home/experience_ui.h"

// The lobby's home: the player's profile in front of the yard with the character. It also sends the requests with which
// the lobby begins.
struct Lobby_MainUI : UIBase {
  Ref<Image> Rank, Emblem, Title;
  Ref<Label> PlayerName, ChannelText, ServerText, characterNameText, WebShopID;
  Ref<Object> webShopBox, create;
  Ref<ExperienceUI> ExpUI;

  void OnCreate() override;
  void OnOpen() override;
  void Frame() override;  // updates the profile when the player's data changes
  void TouchWebShop();
  void OnClick_ProfileEmblem(bool isEmblem);
  void OnClick_MyProfileOn();

 private:
  struct Player {
    std::string nick, colour, character, webShop;
    int rank, emblem, title, server, channel;
    CHANNEL_TYPE channelType;  // known later than the number
    size_t emblems, titles;    // number owned
    bool operator==(const Player&) const = default;
  };
  Player shown;
  void ShowPlayer();
  void RequestLobbyData();
  Routine ShowNextScreen(bool hasJustSignedIn);
  Routine ReturnToRoom();
  Routine AddEarnings();
};
