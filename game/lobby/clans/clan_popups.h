#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"
#include "messages/clans.h"

struct ClanJoinKindOBJ;

// A recruiting clan's introduction, from which the player can ask to join.
struct Popup_SelectClanInfoUI : UIBase {
  struct ClanInfo_Text {
    Ref<Label> clan_name, initial, clan_master_name, clan_reg_date, clan_member_count, all_point, all_rank,
        clan_limit_grade, clan_introduce;
    Ref<ClanJoinKindOBJ> joining;
  };
  ClanInfo_Text info;
  Ref<Button> Clan_Join_Req_Button;
  Ref<Label> joinText;

  void OnOpen(const std::string& clan, const std::string& master, const ClanIntroduceAck& about);
  void OnClick_ClanJoin_Req();
};
Routine ShowClanInfo(std::string clan, std::string master);

// An invitation to join a clan.
struct Popup_Clan_Invite : UIBase {
  Ref<Label> clan_name, initial, clan_member_count, clan_reg_date, total_clan_rank, total_clan_game, total_clan_point,
      invite_user;

  void OnOpen(const ClanInviteAck& from);
  void OnClick_OK();

 private:
  Routine Join(std::string clan);
  std::string clan;
};

// Asks a clan to accept the player, and shows the result.
Routine AskToJoin(std::string clan);
