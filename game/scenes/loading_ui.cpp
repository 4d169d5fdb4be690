#include "game/scenes/loading_ui.h"

#include "game/data/language.h"

COMPONENT(LoadingUI, UIBase, t_notice, tip, i_progress, bg, i_BgList, i_LoadingList, LefttopLogo)

void LoadingUI::OnOpen() {
  UIBase::OnOpen();
  ResetTextLanguage(object());
  tip->SetText(GetText(5041 + Random::Below(6)));
}
void LoadingUI::ImageSetting(eSceneType scene) {
  const int map = scene == eSceneType::Missle       ? 1
                  : scene == eSceneType::Shanghai   ? 2
                  : scene == eSceneType::Desertcamp ? 0
                  : scene == eSceneType::Nervegas   ? 3
                                                    : -1;
  const auto& pictures = map < 0 ? i_BgList : i_LoadingList;
  if (!pictures.empty()) bg->SetSprite(pictures[size_t(map < 0 ? Random::Below(int(pictures.size())) : map) % pictures.size()]);
  Show(LefttopLogo, map >= 0);
}
void LoadingUI::NoticeSetting(eSceneType scene) {
  t_notice->SetText(scene == eSceneType::Lobby ? GetText(1973) + "..." : GetText(scene == eSceneType::Title ? 2110 : 2109));
}
