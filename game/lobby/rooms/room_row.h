#pragma once
#include <optional>

#include "engine/ui/widgets.h"
#include "game/engine.h"
#include "messages/room_records.h"

// A room in the list. Rows without a room id are unused.
struct WaitingRoomOBJ : Component {
  Ref<Label> LocationText, ModeText, TitleText, LeaderText, PersonnelText, StateText, IntrudeText;
  Ref<Image> modeImage, emblemImage, players, places;
  Ref<Object> roomOutObj;  // covers a room that can't be joined
  Ref<Object> lockImage, selected;
  Ref<Object> autoFire[2];  // on, off
  Room_Info info;

  void Init(const Room_Info& room);
  void Reset();
  void OnClick_Select();

 private:
  std::optional<double> firstTapAt;  // time of the first tap; a second one soon after joins the room
};

bool CanBeJoined(const Room_Info& room);

ENUM(FILTER_GAMEMODE, int, DEATHMATCH = 0, TEAMMATCH = 1, PRACTICE = 7, TEAMDEATHMATCH = 9, ALL = 10, SNIPER = 14,
     EVENT = 30)
ENUM(FILTER_STATE, int, ALL, WAITING, PLAYING, LOADING)
ENUM(FILTER_INTRUSION, int, ALL, POSSIBLE, IMPOSSIBLE)

// What the player is looking for in the list.
struct RoomFilter {
  FILTER_GAMEMODE mode = FILTER_GAMEMODE::ALL;
  FILTER_STATE state = FILTER_STATE::ALL;
  FILTER_INTRUSION lateJoin = FILTER_INTRUSION::ALL;

  int Score(const Room_Info& room) const;  // higher values move further up; 0 = stays where it is
};
