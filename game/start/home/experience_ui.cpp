#include "game/start/home/experience_ui.h"

#include "game/common/data/language.h"
#include "game/common/data/user_info.h"
#include "game/lobby/common/texts.h"
#include "messages/ranks.h"

COMPONENT(ExperienceUI, UIBase, TextLevel, TextExp, ImageExp)

void ExperienceUI::Init() {
  const LobbyUserData& user = UserInfo::User();
  int64_t total = -user.earnedPoints;
  for (const XQ_CHARACTER& character : user.xq_character) total += character.exp;
  const int shown = user.earnedPoints ? std::min(user.rank, RankFor(total)) : user.rank;
  const size_t rank = size_t(std::clamp<int>(shown, 0, int(rankMaxPoint.size()) - 1));
  const double from = rank ? rankMaxPoint[rank - 1] : 0, to = rankMaxPoint[rank];
  const double part = std::clamp((double(std::max<int64_t>(0, total)) - from) / (to - from), 0., 1.);
  ImageExp->SetFill(float(part));
  TextLevel->SetText(fmt::format("{} {}", GetText(Texts::level), shown));
  TextExp->SetText(fmt::format("{} %", int(part * 100)));
}
