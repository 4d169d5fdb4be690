#include "game/start/download_ui.h"

#include <fmt/format.h>

#include "engine/text/font.h"
#include "game/data/language.h"

COMPONENT(DownloadUI, UIBase, uiDownGage, uiTip, uiNotice, uiProgress)

void DownloadUI::OnOpen() {
  UIBase::OnOpen();
  Run(Tips());
}
void DownloadUI::SetDownloadGage(float percent) {
  uiNotice->SetText(GetText(2103) + fmt::format("{:.2f} %", percent));
  uiDownGage->SetFill(percent / 100);
}
Routine DownloadUI::Tips() {
  constexpr int first = 5041, last = 5046;
  for (int tip = first;; tip = tip < last ? tip + 1 : first) {
    uiTip->SetText(GetText(tip));
    co_await Seconds(5);
  }
}
