#include "game/match/flow/match_analytics.h"

#include "game/common/data/csv_manager.h"
#include "game/common/data/match_names.h"
#include "game/common/data/user_info.h"
#include "game/common/platform/analytics.h"
#include "game/common/scenes/util.h"
#include "messages/maps.h"

void MatchAnalytics::ReportEntry() {
  enteredAt = Time::now;
  const LobbyUserData& user = UserInfo::User();
  const std::string mode = NameOf(Util::CurrentGameMode), usn = std::to_string(user.my_usn);
  if (UserInfo::Room().isquick_match)
    Analytics::LogEvent("g_matchmaking_completed",
                        {{"g_mode", mode}, {"g_duration", Analytics::Now()}, {"g_user_id", usn}});
  const XQ_CHARACTER* character = user.MainCharacter();  // null when a map is opened without servers
  const std::string army = std::to_string(character ? character->army : 0);
  Analytics::LogEvent("g_stage_in", {{"g_mode", mode},
                                     {"g_stage", MapOf(UserInfo::Room().map).stageName},
                                     {"g_user_id", usn},
                                     {"af_level", std::to_string(user.rank)},
                                     {"g_character_info", TableText(CSVList::Force, "DEFINEID", army, "FORCENAME")}});
}
void MatchAnalytics::ReportExit() const {
  const LobbyUserData& user = UserInfo::User();
  Analytics::LogEvent("g_stage_out", {{"g_mode", NameOf(Util::CurrentGameMode)},
                                      {"g_stage", MapOf(UserInfo::Room().map).stageName},
                                      {"g_user_id", std::to_string(user.my_usn)},
                                      {"af_level", std::to_string(user.rank)},
                                      {"g_duration", std::to_string(int(Time::now - enteredAt))},
                                      {"g_stage_result", "Lose"},
                                      {"g_stage_reason", "User Out"},
                                      {"g_user_rank", "None"}});
}
