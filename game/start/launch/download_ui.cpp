#include "game/start/launch/download_ui.h"

#include <fmt/format.h>

#include "game/common/data/language.h"
#include "game/common/data/texts.h"
#include "game/start/launch/texts.h"

COMPONENT(DownloadUI, UIBase, uiDownGage, uiTip, uiNotice, uiProgress)

void DownloadUI::OnOpen() {
  uiDownGage->SetFill(0);
  Run(Tips());
}
void DownloadUI::SetDownloadGage(float percent) {
  uiNotice->SetText(GetText(Texts::downloading) + fmt::format("{:.2f} %", percent));
  uiDownGage->SetFill(percent / 100);
}
Routine DownloadUI::Tips() {
  for (int tip = Texts::firstTip;; tip = tip < Texts::lastTip ? tip + 1 : Texts::firstTip) {
    uiTip->SetText(GetText(tip));
    co_await Seconds(5);
  }
}
