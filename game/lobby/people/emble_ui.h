#pragma once
#include "game/common/ui/option_widgets.h"
#include "game/common/ui/ui_base.h"
#include "game/lobby/people/badge_grid.h"

// The collection of emblems and titles, where the player chooses those shown beside their name.
struct EmbleUI : UIBase {
  Ref<OptionButtons> TitleMenu;
  Ref<Label> TopText, PlayerName, Stat_speed, Stat_Point, Stat_Head, Stat_UpperBody, Stat_LowerBody;
  Ref<Object> EmblemView, TitleView, SliderBarBack, StatButton, StatSindow;
  Ref<changeTextBox> miniTextPrefab, miniTextPrefab2;
  Ref<Emblem_RecycleScrollView> Emble_Scroller_View;
  Ref<Title_RecycleScrollView> Title_Scroller_View;
  Ref<Image> TopEmblem, TopTitle, face;
  Asset<Picture> EmptyEmblem, EmptyTitle;

  void OnCreate() override;
  void OnOpen() override;
  void OnClose() override;
  void TouchTopMenu(int tab) { TitleMenu->TouchButton(tab); }
  void TouchEmblem(int num, bool isHas) { Touch(EmblemType::Emblem, num, isHas); }
  void TouchTitle(int num, bool isHas) { Touch(EmblemType::Title, num, isHas); }
  bool CheckEmblem() const { return TopEmblem->sprite != EmptyEmblem; }
  bool CheckTitle() const { return TopTitle->sprite != EmptyTitle; }
  void HasCheckTitleOrEmblem();
  void TouchBack();  // hides the names of the chosen ones
  void OpenStat() { ShowStats(true); }
  void CloseStat() { ShowStats(false); }

 private:
  void OnClick_SetEmblemAndTitle();  // saves the choice
  void TabmenuClick(int tab);
  void Touch(EmblemType type, int id, bool isHas);
  void ShowChoice();
  void ShowStats(bool on);
  std::pair<EmblemType, int> last = {};  // last one touched
};
