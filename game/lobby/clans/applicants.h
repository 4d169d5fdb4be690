#pragma once
#include "game/lobby/clans/members.h"
#include "messages/clans.h"

struct ClanApplyOBJ : ClanPersonOBJ {
  Ref<Label> apply_member_date;
  void Init(const ClanApplyItem& applicant);
  void OnClick_ApplyMember_Accept();
  void OnClick_ApplyMember_Reject();
};

// Players who want to join.
struct ClanApplicants : Component {
  Ref<Object> applyContent, noApplicants;
  Prototype<ClanApplyOBJ> itemObj;

  void Enabled() override { Run(List()); }
  Routine Answer(std::string applicant, bool yes);

 private:
  Routine List();
  Rows<ClanApplyOBJ> rows;
  std::optional<std::vector<ClanApplyItem>> applicants;  // nullopt until the server has replied
};
