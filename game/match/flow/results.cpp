#include "game/match/flow/results.h"

#include "engine/app/settings.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/limited_sum.h"
#include "game/common/data/sort_lobby_ui_item.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/util.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/flow/ingame.h"
#include "messages/inventory.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"

static const Setting resultCheck{"result_check", 734512908, 0, 2147483647,
                                 "constant from which the points of a match are subtracted when they are sent"};

// ---- wear

void SendWear() {
  constexpr int wearPerMatch = 1000;
  constexpr size_t maxItems = 255;
  LobbyUserData& user = UserInfo::MutableUser();
  SaveEquipDurationInDbReq request;
  for (size_t set = 0; set < user.xq_ware.size(); ++set)
    for (int32_t serial : user.xq_ware[set].iware) {
      XQ_ITEM* item = user.xq_item.Find(serial);
      if (!item || !WeaponOf(item->itemcode).IsGun() || request.items.size() == maxItems) continue;
      const int wear = set < InGameSend::useType.size() && InGameSend::useType[set] ? wearPerMatch : 0;
      item->duration = DurationAfter(item->duration, wear, user.IsOnlyMainWeapon(*item));
      request.items.push_back({item->iasn, uint16_t(wear)});
    }
  Send(request);
}

// ---- statistics

static void SendMerits(const Ingame& match, const Character& me) {
  LobbyUserData& user = UserInfo::MutableUser();
  const GamePlayData& my = me.PlayData;
  XQ_CHARACTER* mine = user.MainCharacter();
  if (!mine && !user.xq_character.empty()) mine = &user.xq_character.front();
  if (mine) mine->exp = LimitedSum(mine->exp, my.RewardPoint);

  int rounds = 0;
  if (HasRounds(Util::CurrentGameMode))  // otherwise these are points
    for (auto& [side, won] : match.TeamPlayInfo) rounds += won;
  const int constant = int(resultCheck.Number());
  Send(SaveGamePointInDbReq{.character = user.fg_usn,
                            .check = constant - my.RewardPoint,
                            .roundWins = my.RoundWin,
                            .roundLosses = my.RoundLose,
                            .kills = int16_t(my.KillCount),
                            .deaths = int16_t(my.DeadCount),
                            .sp = my.RewardSP,
                            .assists = uint8_t(me.Status.Profile.Assist),
                            .checkConstant = constant,
                            .hits = uint16_t(me.Status.Profile.HitAll),
                            .rounds = uint8_t(rounds),
                            .hitsOnHeadAndBody = uint16_t(me.Status.Profile.HitHeadBody),
                            .headshotKills = uint8_t(my.HeadShotKill),
                            .roundsSurvived = uint8_t(std::max(rounds - my.DeadCount, 0)),
                            .missions = uint8_t(match.isIndividualMode ? 0 : my.MissionCount)});
}
static void SendClanPoints(const Character& me) {
  const GamePlayData& my = me.PlayData;
  const ProfileStatus& profile = me.Status.Profile;
  Send(PlatformSaveClanPointReq{my.RoundWin, my.RoundLose, int16_t(my.KillCount), int16_t(my.DeadCount),
                                uint8_t(profile.Assist), uint16_t(profile.HitAll), uint16_t(profile.HitHeadBody),
                                uint8_t(my.HeadShotKill)});
}

void SendResults(const Ingame& match, const Character& me) {
  Send(SupplyBoxKeyReq{GameNet::eventserial, me.PlayData.KillCount});
  SendWear();
  SendMerits(match, me);
  if (Util::CurrentGameMode == EGameModeType::MODETYPE_CLAN) SendClanPoints(me);
}
