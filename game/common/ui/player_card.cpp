#include "game/common/ui/player_card.h"

#include "game/common/ui/ui_base.h"

COMPONENT(PlayerCard, Component, rankImage, emblemImage, titleImage, countryImage, nickText)

void PlayerCard::Init(const Player& who) {
  const auto show = [](const OptionalRef<Image>& image, const Asset<Picture>& picture) {
    if (image) UIBase::ShowPicture(*image, picture);
  };
  show(rankImage, UIBase::GetImage(who.rank, "RankImage", 66));
  show(emblemImage, UIBase::GetBadge(who.emblem, "EmblemImage"));
  show(titleImage, UIBase::GetBadge(who.title, "TitleImage"));
  show(countryImage, UIBase::GetFlag(who.country));
  if (!nickText) return;
  nickText->SetText(who.nickname);
  nickText->SetColour(UIBase::NicknameColour(who.colour));
}
