#include "game/lobby/people/badge_reward_ui.h"

#include "engine/app/preferences.h"
#include "game/common/data/language.h"
#include "game/common/data/tutorial.h"
#include "game/common/network/handlers.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/common/news.h"
#include "game/lobby/people/emble_ui.h"
#include "game/lobby/people/texts.h"
#include "messages/profile.h"

struct LoadingUI;

COMPONENT(Popup_Emblem_TItle_RewardUI, UIBase, title_text, item_name_text, item_result_text, Emblem_ImageObj,
          Title_ImageObj)

using enum EmblemType;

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

// ---- handlers

static Routine ShowBadge(EmblemType type, int id) {
  co_await Until([] { return !UIManager::IsOpen<LoadingUI>(); });  // a new rank may arrive until then, and comes first
  ShowInLobby(ScreenOf<Popup_Emblem_TItle_RewardUI>(), fmt::format("{} {}", int(type), id),
              [=] { UIManager::OpenUI<Popup_Emblem_TItle_RewardUI>(type, id); });
}
static void Acquire(EmblemType type, int id, int timeleft) {
  const Badges badges(type);
  const bool isNew = !badges.Has(id);
  badges.Grant(id, timeleft);
  if (!isNew) return;
  if (Tutorial::IsTutorial()) {  // it continues with these
    Preferences::SetInt(type == Emblem ? "EmblemIndex" : "TitleIndex", id);
    Preferences::SetInt("EandT", 1);
  }
  if (badges.Name(id).empty()) return;
  RunInLobby(ShowBadge(type, id));
  if (auto collection = UIManager::GetOpen<EmbleUI>()) collection->HasCheckTitleOrEmblem();
}
static void OnEmblem(const EmblemAcquireNotice& notice) { Acquire(Emblem, notice.emblem, notice.timeleft); }
static void OnTitle(const TitleAcquireNotice& notice) { Acquire(Title, notice.title, notice.timeleft); }

const Handlers badgeHandlers = {On<OnEmblem>(), On<OnTitle>()};
