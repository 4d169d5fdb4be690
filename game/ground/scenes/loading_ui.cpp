#include "game/ground/scenes/loading_ui.h"

#include <algorithm>

#include "game/ground/data/language.h"
#include "game/ground/data/texts.h"
#include "game/ground/scenes/texts.h"

COMPONENT(LoadingUI, UIBase, t_notice, tip, i_progress, bg, i_BgList, i_LoadingList, LefttopLogo)

void LoadingUI::OnOpen() {
  ResetTextLanguage(object());
  tip->SetText(GetText(Texts::firstTip + Random::Below(Texts::lastTip - Texts::firstTip + 1)));
}
void LoadingUI::ImageSetting(eSceneType scene) {
  using enum eSceneType;
  static constexpr eSceneType maps[] = {Desertcamp,    Missle,        Shanghai,          Nervegas,
                                        ffa_Desert,    toytower,      ffa_shanghai,      ffa_RepairCenter,
                                        ffa_cargoship, ffa_warehouse, Snipe_ValleySniper};
  const size_t map = size_t(std::find(std::begin(maps), std::end(maps), scene) - std::begin(maps));
  const bool isMap = map < i_LoadingList.size();
  const auto show = [this](const std::string& picture) { bg->SetSprite(AssetCache::Load<Picture>(picture)); };
  if (isMap) show(i_LoadingList[map]);
  else if (!i_BgList.empty()) show(i_BgList[size_t(Random::Below(int(i_BgList.size())))]);
  Show(LefttopLogo, isMap);
}
void LoadingUI::NoticeSetting(eSceneType scene) {
  t_notice->SetText(scene == eSceneType::Lobby
                        ? GetText(Texts::loading) + "..."
                        : GetText(scene == eSceneType::Title ? Texts::titleLoads : Texts::matchLoads));
}
