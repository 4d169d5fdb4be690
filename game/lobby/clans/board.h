#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/rows.h"
#include "game/common/ui/ui_base.h"
#include "messages/records.h"

struct ClanManagement;

// A clan member, listed below the clan's notice.
struct ClanMateOBJ : Component {
  Ref<Image> face, rank;
  Ref<Label> nickname;
  void Init(const ClanMemberItem& member);
  void OnClick();
};

// The clan's notice and some of its members. The master edits the notice here.
struct ClanBoard : Component {
  Ref<Object> normalPage, people;
  Ref<Label> uiClanNotice;
  Ref<ClanManagement> masterPage;
  Prototype<ClanMateOBJ> mate;

  void Init();
  void ShowPeople();

 private:
  Rows<ClanMateOBJ> mates;
};
