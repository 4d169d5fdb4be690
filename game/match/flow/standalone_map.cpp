/*
 * Starts a match for a map opened without the lobby, by preparing what the match needs from
 * elsewhere. Begin first loads the tables, input and canvas, then writes a training room with one
 * captain into UserInfo, and last stores the scene and initializes Ingame. The room and the scene
 * are plain shared state, so both are complete before the match starts.
 */
#include "game/match/flow/standalone_map.h"

#include <cstdlib>

#include "engine/app/settings.h"
#include "engine/core/screen.h"
#include "engine/ui/canvas.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/game_optione.h"
#include "game/common/data/tutorial.h"
#include "game/common/data/user_info.h"
#include "game/common/ui/ui_manager.h"
#include "game/match/controls/input_manager.h"
#include "game/match/flow/ingame.h"

static const Setting loadout{"loadout", "110 220 240 250 252 253",
                             "CIDs of the weapons for a map that is opened without the lobby"};

static void Prepare() {
  CSVManager::Instance().ReadAllCsv();
  TLanguageManager::Init();
  Game_Optione::DoTexture_Filter_Quilty();
  InputManager::Load("Core/InputManager");
  Template::Load("Core/Canvas")->Make(&World::Root());
  UIManager::Screen_Width = Screen::Size().x;  // was halved when the scene was opened
  UIManager::Screen_Height = Screen::Size().y;
  UIManager::SetResolution();
  // Canvas::All() is read after Core/Canvas has been made, so that the new canvas gets its
  // reference too. On a screen of 1920 x 1080 the reference is 3840 x 2160.
  for (Canvas* canvas : Canvas::All()) canvas->SetReference(Screen::Size() * 2);
}
static void FillRoom() {
  constexpr uint16_t me = 1, force = 1001;
  GameRoomData& room = UserInfo::Room();
  room.Init();
  room.room_type = EGameModeType::MODETYPE_TRAINING;
  room.condition = 5;
  room.autoFire = true;  // as in the practice room
  XQ_GAMEROOM_USERINFO& player = room.room_userdata[me];
  player = {.id = me, .nickname = "You", .captain = true, .country = force};
  std::string_view numbers = loadout.Text();
  XQ_EQUIP_WEAPON_INFO set;
  // The numbers fill the slots in this order: the default text gives primary 110, secondary 220,
  // melee 240 and throwables 250, 252 and 253. A part that is not a number becomes 0 through atoi.
  for (uint16_t* slot : {&set.primary_unique_id, &set.secondary_unique_id, &set.melee_unique_id, &set.throw1_unique_id,
                         &set.throw2_unique_id, &set.throw3_unique_id})
    *slot = uint16_t(std::atoi(std::string(NextPart(numbers, " ")).c_str()));
  player.xq_equip_weapon_info = {set};
  UserInfo::MutableUser().nick = player.nickname;
  Tutorial::tutorial_Type = Tutorial::Tutorial_Type::Release;
}

void StandaloneMap::Begin() {
  Prepare();
  FillRoom();
  auto scene = long(eSceneType::ffa_RepairCenter);  // also for maps in development, which have no value of their own
  TableOf(eSceneType{}).Find(World::Scene()->name, scene);
  LoadSceneManager::instance->currentScene = eSceneType(scene);
  Ingame::instance->Initialize(eSceneType::Lobby);
}
