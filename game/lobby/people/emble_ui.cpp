#include "game/lobby/people/emble_ui.h"

#include <fmt/format.h>

#include <cmath>

#include "game/common/network/game_net.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/people/texts.h"
#include "game/match/characters/faces.h"
#include "messages/account.h"

COMPONENT(EmbleUI, UIBase, TitleMenu, TopText, PlayerName, Stat_speed, Stat_Point, Stat_Head, Stat_UpperBody,
          Stat_LowerBody, EmblemView, TitleView, miniTextPrefab, miniTextPrefab2, SliderBarBack, StatButton, StatSindow,
          Emble_Scroller_View, Title_Scroller_View, TopEmblem, TopTitle, face, EmptyEmblem, EmptyTitle, TouchTopMenu,
          TouchBack, OpenStat, CloseStat)

using enum EmblemType;

void EmbleUI::OnCreate() {
  TitleMenu->GetValueTodo = [this](int tab) { TabmenuClick(tab); };
  Emble_Scroller_View->Build();
  Title_Scroller_View->Build();
}
void EmbleUI::OnOpen() {
  PlayerName->SetText(UserInfo::User().nick);
  ShowPicture(*face, FaceOf(UserInfo::User().nick));
  HasCheckTitleOrEmblem();
  Emble_Scroller_View->ScrollToChosen();
  Title_Scroller_View->ScrollToChosen();
  CloseStat();
  TouchTopMenu(0);
}
void EmbleUI::OnClose() {
  if (!object().IsActive()) return;
  UIBase::OnClose();
  OnClick_SetEmblemAndTitle();
}
void EmbleUI::HasCheckTitleOrEmblem() {
  Emble_Scroller_View->OwnedFirst();
  Title_Scroller_View->OwnedFirst();
  ShowChoice();  // it may have moved
}
void EmbleUI::OnClick_SetEmblemAndTitle() {
  const LobbyUserData& user = UserInfo::User();
  Send(SaveMainEmblemNotice{user.current_emblem_define_id, user.current_title_define_id});
  if (XQ_GAMEROOM_USERINFO* me = UserInfo::Room().Find(user.id)) {
    me->emblem_id = user.current_emblem_define_id;
    me->title_id = user.current_title_define_id;
  }
}

void EmbleUI::TabmenuClick(int tab) {
  TopText->SetText(GetText(tab ? Texts::titles : Texts::emblems));
  Show(EmblemView, tab == 0);
  Show(TitleView, tab == 1);
  if (tab == 0) last = {Emblem, Badges(Emblem).Chosen()};
}
// Touching the chosen one again removes it.
void EmbleUI::Touch(EmblemType type, int id, bool isHas) {
  const std::pair touched{type, id};
  const bool again = std::exchange(last, touched) == touched;
  if (!isHas) return;
  int& chosen = Badges(type).Chosen();
  chosen = again && chosen ? 0 : id;
  ShowChoice();
  OnClick_SetEmblemAndTitle();  // the player may leave without closing the page
}
void EmbleUI::ShowChoice() {
  const Badges emblems(Emblem), titles(Title);
  const auto preview = [](const Badges& badges, const Asset<Picture>& empty) {
    const Asset<Picture> picture = badges.Chosen() ? badges.Image(badges.Chosen()) : nullptr;
    return picture ? picture : empty;
  };
  TopEmblem->SetSprite(preview(emblems, EmptyEmblem));
  TopTitle->SetSprite(preview(titles, EmptyTitle));
  Show(TopEmblem, CheckEmblem());
  Show(TopTitle, CheckTitle());
  Emble_Scroller_View->ResetShowItem();
  Title_Scroller_View->ResetShowItem();
  const float width = SliderBarBack->Size().x;
  Emble_Scroller_View->ShowName(*miniTextPrefab, width);
  Title_Scroller_View->ShowName(*miniTextPrefab2, width);

  const auto sum = [&](const char* column) {
    float all = 0;
    for (const Badges& badges : {emblems, titles}) {
      const float bonus =
          CSVManager::Instance().GetFloatItem(badges.table, "ID", std::to_string(badges.Chosen()), column);
      if (!std::isnan(bonus)) all += bonus;
    }
    return all;
  };
  Stat_speed->SetText(fmt::format("+{}", sum("SPEED")));
  Stat_Point->SetText(fmt::format("+{}%", sum("ADD_POINT_2")));
  Stat_Head->SetText(fmt::format("+{}%", sum("PROTECT_HEAD_2")));
  Stat_UpperBody->SetText(fmt::format("+{}%", sum("PROTECT_UPPERBODY_2")));
  Stat_LowerBody->SetText(fmt::format("+{}%", sum("PROTECT_LEGS_2")));
}
void EmbleUI::TouchBack() {
  Hide(miniTextPrefab);
  Hide(miniTextPrefab2);
}
void EmbleUI::ShowStats(bool on) {
  Show(StatButton, !on);
  Show(StatSindow, on);
}
