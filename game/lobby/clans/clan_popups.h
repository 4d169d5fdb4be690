#pragma once
#include <deque>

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

// Invitations to join a clan, one after the other, so that the player doesn't join the wrong one.
struct Popup_Clan_Invite : UIBase {
  Ref<Label> clan_name, initial, clan_member_count, clan_reg_date, total_clan_rank, total_clan_game, total_clan_point,
      invite_user;

  void OnCreate() override;
  void OnOpen(const ClanInviteAck& from);
  void OnClose() override;  // shows the next invitation, if there is one
  void OnClick_OK();

 private:
  void ShowFirst();
  Routine Join(std::string clan);
  std::deque<ClanInviteAck> unanswered;  // empty while closed
};

// Asks a clan to accept the player, and shows the result.
Routine AskToJoin(std::string clan);
