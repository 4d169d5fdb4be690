#pragma once
#include <optional>

#include "engine/ui/widgets.h"
#include "game/engine.h"
#include "messages/room_records.h"

struct Lobby_WaitingRoomUI;

// A room in the list. Without a number it is free for the next one.
struct WaitingRoomOBJ : Component {
  Ref<Label> LocationText, ModeText, TitleText, LeaderText, PersonnelText, StateText, IntrudeText;
  Ref<Image> modeImage, emblemImage, players, places;
  Ref<Object> roomOutObj;  // covers one that cannot be joined
  Ref<Object> lockImage, selected;
  Ref<Object> autoFire[2];  // on, off
  Room_Info info;

  void Init(const Room_Info& room);
  void Reset();
  void OnClick_Select();

 private:
  std::optional<double> tapped;  // the first of two taps, which together join
};

bool CanBeJoined(const Room_Info& room);

ENUM(FILTER_GAMEMODE, int, DEATHMATCH = 0, TEAMMATCH = 1, PRACTICE = 7, TEAMDEATHMATCH = 9, ALL = 10, SNIPER = 14,
     EVENT = 30)
ENUM(FILTER_STATE, int, ALL, WAITING, PLAYING, LOADING)
ENUM(FILTER_INTRUSION, int, ALL, POSSIBLE, IMPOSSIBLE)

// What the player looks for in the list.
struct RoomFilter {
  FILTER_GAMEMODE mode = FILTER_GAMEMODE::ALL;
  FILTER_STATE state = FILTER_STATE::ALL;
  FILTER_INTRUSION lateJoin = FILTER_INTRUSION::ALL;

  int Fits(const Room_Info& room) const;  // the better, the higher it stands; 0: it stays where it is
};
