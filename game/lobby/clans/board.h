#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/rows.h"
#include "game/ground/ui/ui_base.h"
#include "messages/records.h"

struct ClanManagement;

// Somebody of the clan, below its notice.
struct ClanMateOBJ : Component {
  Ref<Image> face, rank;
  Ref<Label> nickname;
  void Init(const ClanMemberItem& member);
  void OnClick();
};

// What the clan's master has to say, and a few of its people. He himself changes it here.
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
