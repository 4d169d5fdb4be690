#include "game/start/home/event_list.h"

#include <cmath>

#include "engine/app/browser.h"
#include "engine/app/settings.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/events/season_popup.h"

COMPONENT(Lobby_EventList, Component, seasonNotice, mask_ImagePosition, grid_ButtonPosition, widthSize, movingSpeed,
          GoEventImage, StopUpdateVariable, OnClick_Event, OnClick_Season, OnClick_Pass, OnClick_Offers)

static const Setting eventPage{"event_page", "https://saltyard.example/events",
                               "page that the lobby's event banner opens"};

void Lobby_EventList::GoEventImage(int num) {
  if (num < 0 || num >= Count() || num == target % Count()) return;
  at = std::fmod(at, float(Count()));
  target = num;
  idle = 0;
  isFast = true;
}
void Lobby_EventList::StopUpdateVariable(bool check) {
  isPaused = check;
  idle = 0;
}
void Lobby_EventList::Frame() {
  constexpr float pause = 3, fastFactor = 3;
  Show(seasonNotice, Popup_ExchangeEvent::CanClaimToday());
  if (Count() < 2 || isPaused) return;
  if (at == float(target)) {
    idle += float(Time::frame);
    if (idle <= pause) return;
    idle = 0;
    at = std::fmod(at, float(Count()));
    target = int(at) + 1;  // the first banner follows the last
  }
  const float step = float(Time::frame) * movingSpeed * (isFast ? fastFactor : 1) / widthSize;
  at += std::clamp(float(target) - at, -step, step);
  isFast = isFast && at != float(target);
  Place();
}
void Lobby_EventList::Pointer(Act act, const EventArguments& touched) {
  constexpr float threshold = .15f;  // fraction of a banner's width that turns the page
  const auto finger = Canvas::ToLocal(object(), touched.at);
  if (Count() < 2 || !finger) return;
  if (act == Act::DragBegin) {
    StopUpdateVariable(true);
    dragStart = finger->x;
    atDragStart = at;
  }
  const float dragged = (dragStart - finger->x) / widthSize;
  at = atDragStart + std::clamp(dragged, -1.f, 1.f);
  if (act == Act::DragEnd) {
    StopUpdateVariable(false);
    isFast = true;
    target = int(std::round(at + std::copysign(.5f - threshold, dragged)));
    if (target < 0) {  // the last banner precedes the first
      target += Count();
      at += float(Count());
    }
  }
  Place();
}
void Lobby_EventList::Place() {
  const int count = Count();
  for (int i = 0; i < count; ++i) {
    float offset = std::fmod(float(i) - at + float(count), float(count));
    if (offset > float(count) / 2 && offset > 1) offset -= float(count);
    mask_ImagePosition->Children()[size_t(i)]->SetLocalPosition({offset * widthSize, 0, 0});
    if (at == float(target))
      grid_ButtonPosition->Children()[size_t(i)]->GetInDescendants<Image>()->SetColour(
          {1, 1, 1, i == target % count ? .784f : .47f});
  }
}
void Lobby_EventList::OnClick_Event() { Browser::Open(eventPage.Text()); }

static LobbyTopUI& Bar() { return *UIManager::GetUI<LobbyTopUI>(true); }
void Lobby_EventList::OnClick_Season() { Bar().OnClick_WarHorseEvent(); }
void Lobby_EventList::OnClick_Pass() { Bar().OnClick_BattlePass(); }
void Lobby_EventList::OnClick_Offers() { Bar().OnClick_Discount(); }
