#include "game/lobby/rewards/sp_instead.h"

#include "game/common/data/limited_sum.h"
#include "game/common/data/user_info.h"
#include "game/common/network/handlers.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/ui_base.h"
#include "game/lobby/rewards/texts.h"
#include "messages/possessions.h"

static void OnSpInstead(const IncreaseMoneyNotice& notice) {
  int& sp = UserInfo::MutableUser().spInstead;
  sp = LimitedSum(sp, std::max(notice.added, 0));
}
int TakeSpInstead() { return std::exchange(UserInfo::MutableUser().spInstead, 0); }
std::string SpInsteadText(int sp) {
  return sp ? UIUtil::GetLanguageText(Texts::spInstead, {UIBase::GetMoneyToString(sp)}) : "";
}

const Handlers spInsteadHandlers(Handlers::Lobby | Handlers::Match, {On<OnSpInstead>()});
