#pragma once
#include "engine/ui/widgets.h"
#include "game/people/badges.h"
#include "game/ui/animated_widgets.h"
#include "game/ui/list_views.h"
#include "game/ui/option_widgets.h"
#include "game/ui/ui_base.h"

struct Item_Emblem : recycleCcrollItem {
  Ref<Object> Lock, Choose;
  Ref<Image> MainImage;
  int itemCode = 0;

  void Init(const Badges& badges, int id);
  void TuchEmblem();

 private:
  EmblemType type = EmblemType::Emblem;
};

// All there are, the player's own first.
struct Emblem_RecycleScrollView : recycleScrollView {
  Ref<Object> contents;  // moves with the cells: the name of the chosen one lies on it

  explicit Emblem_RecycleScrollView(EmblemType type = EmblemType::Emblem) : badges(type) {}
  void Build();
  void OwnedFirst();
  void ShowName(changeTextBox& box, float width);
  void GetItemInfo(Object& cell, int index) override;
  void UpdateTodoSomething() override;

  const Badges badges;

 private:
  int IdAt(int index) const;
};
struct Title_RecycleScrollView : Emblem_RecycleScrollView {
  Title_RecycleScrollView() : Emblem_RecycleScrollView(EmblemType::Title) {}
};

// The collection of emblems and titles, from which the player chooses what others see beside his name.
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
  void OnClick_SetEmblemAndTitle();
  void OpenStat() { ShowStats(true); }
  void CloseStat() { ShowStats(false); }

 private:
  void TabmenuClick(int tab);
  void Touch(EmblemType type, int id, bool isHas);
  void ShowChoice();
  void ShowStats(bool on);
  std::pair<EmblemType, int> last = {};  // touched
};

struct Popup_Emblem_TItle_RewardUI : UIBase {
  Ref<Label> title_text, item_name_text, item_result_text;
  Ref<Image> Emblem_ImageObj, Title_ImageObj;
  void OnOpen(EmblemType type, int id);
};
