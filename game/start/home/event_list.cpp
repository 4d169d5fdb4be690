#include "game/start/home/event_list.h"

#include <cmath>

#include "engine/app/browser.h"
#include "engine/app/settings.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/events/season_popup.h"

COMPONENT(Lobby_EventList, Component, seasonNotice, mask_ImagePosition, grid_ButtonPosition, widthSize, movingSpeed,
          GoEventImage, OnClick_Event, OnClick_Season, OnClick_Pass, OnClick_Offers)

static const Setting eventPage{"event_page", "https://saltyard.example/events", "where the lobby's event banner leads"};

void Lobby_EventList::GoEventImage(int num) {
  if (num == goal || num < 0 || num >= Count()) return;
  at = std::fmod(at, float(Count()));
  goal = num;
  idle = 0;
  jumps = true;
}
void Lobby_EventList::Frame() {
  constexpr float pause = 3, hurry = 3;
  Show(seasonNotice, Popup_ExchangeEvent::DayWaits());
  if (Count() < 2 || held) return;
  if (at == float(goal)) {
    idle += float(Time::frame);
    if (idle <= pause) return;
    idle = 0;
    at = std::fmod(at, float(Count()));
    goal = int(at) + 1;  // the first banner follows the last
  }
  const float step = float(Time::frame) * movingSpeed * (jumps ? hurry : 1) / widthSize;
  at += std::clamp(float(goal) - at, -step, step);
  jumps = jumps && at != float(goal);
  Place();
}
void Lobby_EventList::Pointer(Act act, const Touched& touched) {
  constexpr float enough = .15f;  // fraction of a banner's width that turns the page
  const auto finger = Canvas::ToLocal(object(), touched.at);
  if (Count() < 2 || !finger) return;
  if (act == Act::DragBegin) {
    held = true;
    grip = finger->x;
    atGrip = at;
  }
  const float pulled = (grip - finger->x) / widthSize;
  at = atGrip + std::clamp(pulled, -1.f, 1.f);
  if (act == Act::DragEnd) {
    held = false;
    jumps = true;
    idle = 0;
    goal = int(std::round(at + std::copysign(.5f - enough, pulled)));
    if (goal < 0) {  // the last banner precedes the first
      goal += Count();
      at += float(Count());
    }
  }
  Place();
}
void Lobby_EventList::Place() {
  const int count = Count();
  for (int i = 0; i < count; ++i) {
    float away = std::fmod(float(i) - at + float(count), float(count));
    if (away > float(count) / 2 && away > 1) away -= float(count);
    mask_ImagePosition->Children()[size_t(i)]->SetLocalPosition({away * widthSize, 0, 0});
    if (at == float(goal))
      grid_ButtonPosition->Children()[size_t(i)]->GetBelow<Image>()->SetColour(
          {1, 1, 1, i == goal % count ? .784f : .47f});
  }
}
void Lobby_EventList::OnClick_Event() { Browser::Open(eventPage.Text()); }

static LobbyTopUI& Bar() { return *UIManager::GetUI<LobbyTopUI>(true); }
void Lobby_EventList::OnClick_Season() { Bar().OnClick_WarHorseEvent(); }
void Lobby_EventList::OnClick_Pass() { Bar().OnClick_BattlePass(); }
void Lobby_EventList::OnClick_Offers() { Bar().OnClick_Discount(); }
