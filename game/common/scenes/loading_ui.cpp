#include "game/common/scenes/loading_ui.h"

#include "game/common/data/language.h"
#include "game/common/data/texts.h"
#include "game/common/scenes/texts.h"
#include "messages/maps.h"

COMPONENT(LoadingUI, UIBase, t_notice, tip, i_progress, bg, i_BgList, LefttopLogo)

void LoadingUI::OnOpen() {
  ResetTextLanguage(object());
  i_progress->SetFill(0);
  tip->SetText(GetText(Texts::firstTip + Random::Below(Texts::lastTip - Texts::firstTip + 1)));
}
void LoadingUI::OnClose() {
  UIBase::OnClose();
  bg->SetSprite(nullptr);  // as large as the screen and not needed for long
}
void LoadingUI::ImageSetting(eSceneType scene) {
  const GameMap* map = FindBy(gameMaps, &GameMap::scene, NameOf(scene));
  const auto show = [this](const std::string& picture) { bg->SetSprite(AssetCache::Read<Picture>(picture)); };
  if (map) show(std::string("Images/Loading/") + map->name);
  else if (!i_BgList.empty()) show(i_BgList[size_t(Random::Below(int(i_BgList.size())))]);
  Show(LefttopLogo, map != nullptr);
}
void LoadingUI::NoticeSetting(eSceneType scene) {
  t_notice->SetText(scene == eSceneType::Lobby
                        ? GetText(Texts::loading) + "..."
                        : GetText(scene == eSceneType::Title ? Texts::titleLoads : Texts::matchLoads));
}
