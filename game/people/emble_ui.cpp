/*
 * Shows the emblems and titles in two grids, lets the player wear one of each and announces newly
 * won ones. A touched cell reports to EmbleUI, which changes the choice through Badges and redraws
 * cells, previews, name boxes and bonuses from it. The choice reaches the server only when the
 * screen closes. Acquire notices from the server take another way: they grant the badge, queue a
 * popup and sort an open collection again.
 */
#include "game/people/emble_ui.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/app/preferences.h"
#include "engine/text/words.h"
#include "game/lobby/lobby_main_ui.h"
#include "game/lobby/lobby_top_ui.h"
#include "game/lobby/tutorial.h"
#include "game/messages/account.h"
#include "game/messages/profile.h"
#include "game/network/game_net.h"
#include "game/network/handlers.h"
#include "game/people/faces.h"
#include "game/people/texts.h"
#include "game/rooms/enter_room_ui.h"
#include "game/ui/ui_manager.h"

COMPONENT(Item_Emblem, recycleCcrollItem, Lock, Choose, MainImage, TuchEmblem)
COMPONENT(Emblem_RecycleScrollView, recycleScrollView, contents)
COMPONENT(Title_RecycleScrollView, Emblem_RecycleScrollView)
COMPONENT(EmbleUI, UIBase, TitleMenu, TopText, PlayerName, Stat_speed, Stat_Point, Stat_Head, Stat_UpperBody,
          Stat_LowerBody, EmblemView, TitleView, miniTextPrefab, miniTextPrefab2, SliderBarBack, StatButton, StatSindow,
          Emble_Scroller_View, Title_Scroller_View, TopEmblem, TopTitle, face, EmptyEmblem, EmptyTitle, TouchTopMenu,
          OpenStat, CloseStat)
COMPONENT(Popup_Emblem_TItle_RewardUI, UIBase, title_text, item_name_text, item_result_text, Emblem_ImageObj,
          Title_ImageObj)

using enum EmblemType;

// ---- the grids

void Item_Emblem::Init(const Badges& badges, int id) {
  type = badges.type;
  itemCode = id;
  const Asset<Picture> picture = badges.Image(id);
  // A badge without a picture gets no visible cell.
  object().SetActive(bool(picture));
  MainImage->SetSprite(picture);
  Show(Lock, !badges.Has(id));
  Show(Choose, badges.Chosen() == id);
}
void Item_Emblem::TuchEmblem() {
  const auto screen = object().GetAbove<EmbleUI>();
  const bool isHas = Badges(type).Has(itemCode);
  type == Emblem ? screen->TouchEmblem(itemCode, isHas) : screen->TouchTitle(itemCode, isHas);
}

int Emblem_RecycleScrollView::IdAt(int index) const {
  // An index is a place in the shown order, and ItemArrayNumList turns it into a table row. After
  // a move the same index may therefore mean another badge.
  return CSVManager::Instance().GetIntItem(badges.table, ItemArrayNumList()[size_t(index)], "ID");
}
void Emblem_RecycleScrollView::Build() {
  FirstSet(int(CSVManager::Instance().Rows(badges.table)));
  // The size is copied here and the position in UpdateTodoSomething, so that contents follows the
  // scroller's own content.
  contents->SetSize(UseScrollerView->content->Size());
}
void Emblem_RecycleScrollView::OwnedFirst() {
  for (int i = sibling(); i < int(ItemArrayNumList().size()); ++i)
    if (badges.Has(IdAt(i))) MoveFirstNum(i);
  // The moves change which badge belongs to an index, so the cells have to be filled again.
  ResetShowItem();
}
void Emblem_RecycleScrollView::GetItemInfo(Object& cell, int index) {
  recycleScrollView::GetItemInfo(cell, index);
  cell.Get<Item_Emblem>()->Init(badges, IdAt(index));
}
void Emblem_RecycleScrollView::UpdateTodoSomething() {
  contents->SetAnchoredPosition(UseScrollerView->content->AnchoredPosition());
}

static std::string Without(std::string name, std::string_view word) {
  // Takes out each occurrence but not the spaces around it: "GOLD EMBLEM" becomes "GOLD " with its
  // space. The word must not be empty, or the loop would not end.
  for (size_t at; (at = name.find(word)) != name.npos;) name.erase(at, word.size());
  return name;
}
// Below the chosen one, if there is one, and never beyond the edges.
void Emblem_RecycleScrollView::ShowName(changeTextBox& box, float width) {
  const int entries = int(ItemArrayNumList().size());
  int index = 0;
  while (index < entries && IdAt(index) != badges.Chosen()) ++index;
  // No match, as when nothing is chosen, leaves index at entries, and the box is hidden.
  Show(&box, index < entries);
  if (index == entries) return;
  box.my_Text->SetText(Without(UpperCase(badges.Name(badges.Chosen())), badges.type == Emblem ? "EMBLEM" : "TITLE"));
  // The text decides the box's width, which the limit below needs.
  box.ChangeSize();
  // With a width of 1000 and a box of 200 the middle may be up to 400 from the centre, so a cell
  // at 450 gets its name at 400. A box wider than the space gives 0, which keeps the limits of the
  // clamp in order.
  const float most = std::max(0.f, (width - box.object().Size().x) / 2);
  const glm::vec2 place = PlaceOf(index);
  box.object().SetAnchoredPosition({std::clamp(place.x, -most, most), place.y - SellSize.y / 2});
}

// ---- the screen

void EmbleUI::OnCreate() {
  TitleMenu->GetValueTodo = [this](int tab) { TabmenuClick(tab); };
  Emble_Scroller_View->Build();
  Title_Scroller_View->Build();
}
void EmbleUI::OnOpen() {
  PlayerName->SetText(UserInfo::User().nick);
  ShowPicture(*face, FaceOf(UserInfo::User().nick));
  // Sorted before ShowChoice, which places the name boxes by the order of the cells.
  HasCheckTitleOrEmblem();
  ShowChoice();
  CloseStat();
  TouchTopMenu(0);
}
void EmbleUI::OnClose() {
  // Closing a closed screen must not send the choice again.
  if (!object().IsActive()) return;
  UIBase::OnClose();
  OnClick_SetEmblemAndTitle();
}
void EmbleUI::HasCheckTitleOrEmblem() {
  Emble_Scroller_View->OwnedFirst();
  Title_Scroller_View->OwnedFirst();
}
void EmbleUI::OnClick_SetEmblemAndTitle() {
  const LobbyUserData& user = UserInfo::User();
  Send(SaveMainEmblemNotice{user.current_emblem_define_id, user.current_title_define_id});
  // In a room the player's own entry is changed here too, so the member list shows the new badges
  // without waiting for the server.
  if (XQ_GAMEROOM_USERINFO* me = UserInfo::Room().Find(user.id)) {
    me->emblem_id = user.current_emblem_define_id;
    me->title_id = user.current_title_define_id;
    ShowMembers();
  }
  if (auto home = UIManager::GetUI<Lobby_MainUI>(false)) home->UserInfoSetting();
}

void EmbleUI::TabmenuClick(int tab) {
  TopText->SetText(GetText(tab ? Texts::titles : Texts::emblems));
  Show(EmblemView, tab == 0);
  Show(TitleView, tab == 1);
  // The worn emblem counts as touched already, so the first touch on it takes it off.
  if (tab == 0) last = {Emblem, Badges(Emblem).Chosen()};
}
// What is worn comes off when it is touched a second time.
void EmbleUI::Touch(EmblemType type, int id, bool isHas) {
  const std::pair touched{type, id};
  // Compares with the touch before and remembers this one, even when the badge is not owned.
  const bool again = std::exchange(last, touched) == touched;
  if (!isHas) return;
  int& chosen = Badges(type).Chosen();
  // With 7 worn and touched last, touching 7 gives 0, touching it once more gives 7 again, and 9
  // then replaces it.
  chosen = again && chosen ? 0 : id;
  ShowChoice();
}
void EmbleUI::ShowChoice() {
  const Badges emblems(Emblem), titles(Title);
  const auto preview = [](const Badges& badges, const Asset<Picture>& empty) {
    // Nothing chosen and a missing picture both end in the placeholder.
    const Asset<Picture> picture = badges.Chosen() ? badges.Image(badges.Chosen()) : nullptr;
    return picture ? picture : empty;
  };
  TopEmblem->SetSprite(preview(emblems, EmptyEmblem));
  TopTitle->SetSprite(preview(titles, EmptyTitle));
  Emble_Scroller_View->ResetShowItem();
  Title_Scroller_View->ResetShowItem();
  const float width = SliderBarBack->Size().x;
  Emble_Scroller_View->ShowName(*miniTextPrefab, width);
  Title_Scroller_View->ShowName(*miniTextPrefab2, width);
  if (auto home = UIManager::GetUI<Lobby_MainUI>(false)) home->UserInfoSetting();

  const auto sum = [&](const char* column) {
    float all = 0;
    for (const Badges& badges : {emblems, titles}) {
      const float bonus =
          CSVManager::Instance().GetFloatItem(badges.table, "ID", std::to_string(badges.Chosen()), column);
      // A single NaN would spoil the sum, so a badge without a number adds nothing: 1.5 from the
      // emblem and NaN from the title make 1.5.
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
void EmbleUI::ShowStats(bool on) {
  Show(StatButton, !on);
  Show(StatSindow, on);
}

// ---- something new

void Popup_Emblem_TItle_RewardUI::OnOpen(EmblemType type, int id) {
  const Badges badges(type);
  const bool isEmblem = type == Emblem;
  Show(Emblem_ImageObj, isEmblem);
  Show(Title_ImageObj, !isEmblem);
  title_text->SetText(GetText(isEmblem ? Texts::newEmblem : Texts::newTitle));
  item_result_text->SetText(GetText(isEmblem ? Texts::emblemWon : Texts::titleWon));
  item_name_text->SetText(badges.Name(id));
  (isEmblem ? Emblem_ImageObj : Title_ImageObj)->SetSprite(badges.Image(id));
}

// Not over the loading screen, nor over a new rank.
static Routine Announce(EmblemType type, int id) {
  // Both have to be closed at the same check; the popup then opens from this routine.
  co_await Until([] { return !UIManager::IsOpen(eUItype::LoadingUI) && !UIManager::IsOpen(eUItype::Popup_RankUPUI); });
  UIManager::ShowUI<Popup_Emblem_TItle_RewardUI>(type, id);
}
static void Acquire(EmblemType type, int id, int timeleft) {
  const Badges badges(type);
  // Asked before Grant, to know the state from before the notice. A badge already owned only has
  // its time passed on and is not announced.
  const bool isNew = !badges.Has(id);
  badges.Grant(id, timeleft);
  if (!isNew) return;
  if (Tutorial::IsTutorial()) {  // which goes on with it
    // Left in the preferences, where the tutorial can find which badge came; the type picks the
    // key.
    Preferences::SetInt(type == Emblem ? "EmblemIndex" : "TitleIndex", id);
    Preferences::SetInt("EandT", 1);
  }
  // A badge without a name is granted, but not announced.
  if (badges.Name(id).empty()) return;
  RunInLobby(Announce(type, id));
  // Only an open collection needs this, since OnOpen sorts anyway.
  if (auto collection = UIManager::GetOpen<EmbleUI>()) collection->HasCheckTitleOrEmblem();
}
static void OnEmblem(const EmblemAcquireNotice& notice) { Acquire(Emblem, notice.emblem, notice.timeleft); }
static void OnTitle(const TitleAcquireNotice& notice) { Acquire(Title, notice.title, notice.timeleft); }

// Ties both notices to Acquire, which differs between them only by the type.
const Handlers badgeHandlers = {On<OnEmblem>(), On<OnTitle>()};
