/*
 * Simulates a provider of rewarded ads with a slide show. Load reports at once whether an ad is
 * available today, while Show returns an open result that the routine Play sets after the window
 * has closed. A reward is earned only if the countdown has ended by then. The preferences hold the
 * number of ads seen together with its day, which is how Load knows the daily limit.
 */
#include "game/common/platform/simulated_ads.h"

#include <thread>

#include "engine/app/preferences.h"
#include "engine/app/settings.h"
#include "game/common/data/calendar.h"
#include "game/common/data/language.h"
#include "game/common/platform/texts.h"
#include "game/common/scenes/util.h"

COMPONENT(SimulatedAds, Component)
COMPONENT(FilmWindow, PhoneWindow, pictures, countdown)

static const Setting films{"films", 5, 0, 1e6, "number of ads with a reward per day; the servers reward five"};

static const Setting trouble{"film_trouble", "",
                             "simulated problem: load, show, or silent (the end of an ad is never reported)"};

RewardedAds& RewardedAds::Get() { return *SimulatedAds::Instance(); }

// The count is valid only for the day stored with it, so a new day starts at 0 without any reset.
static int SeenToday() {
  return Preferences::Int("phone's films of") == Calendar::Today() ? Preferences::Int("phone's films") : 0;
}
template <class T>
static void Answer(const AsyncResult<T>& later, const T& what) {
  // Joining at once keeps the captured references valid while the other thread uses them.
  std::thread([&] { later.Set(what); }).join();  // phones call back on their own threads
}

void SimulatedAds::Start(const std::string& application) { Log::Detail("ads: started for " + application); }
AsyncResult<RewardedAds::Loaded> SimulatedAds::Load(const std::string& unit) {
  Log::Detail("ads: loading " + unit);
  AsyncResult<Loaded> loaded;
  // With a limit of 5, the sixth load of a day fails.
  Answer(loaded, {trouble.Text() == "load"        ? "no connection"
                  : SeenToday() >= films.Number() ? "no more ads today"
                                                  : ""});
  return loaded;
}
AsyncResult<RewardedAds::Seen> SimulatedAds::Show() {
  AsyncResult<Seen> seen;
  Run(Play(seen));
  return seen;
}
Routine SimulatedAds::Play(AsyncResult<Seen> seen) {
  // Neither a window nor an answer: the caller waits for as long as it is willing to.
  if (trouble.Text() == "silent") co_return;
  if (trouble.Text() == "show") co_return Answer(seen, {false, "no picture"});
  const Ref<FilmWindow> film = PhoneWindow::Open<FilmWindow>("Core/FilmWindow");
  co_await PhoneWindow::Answered(film);
  const bool isEarned = film && film->IsOver();
  if (isEarned) {
    // The count has to be written before the day. After five ads yesterday, SeenToday gives 0 and
    // 1 is stored; with the day written first, yesterday's 5 would pass for today's and become 6.
    Preferences::SetInt("phone's films", SeenToday() + 1);
    Preferences::SetInt("phone's films of", Calendar::Today());
  }
  Answer(seen, {isEarned});
}

// Shows one picture after another, each slowly zooming in.
void FilmWindow::Frame() {
  // Keeps the back key working, which the base class handles.
  PhoneWindow::Frame();
  seconds += float(Time::realFrame);
  // Five pictures get 3 seconds each: at 7 seconds, number 2 has been visible for 1 second and is
  // scaled by 1.02. The limit below keeps the last picture on screen after the end. At least one
  // picture is required.
  const float pictureTime = length / float(pictures.size());
  const size_t current = std::min(size_t(seconds / pictureTime), pictures.size() - 1);
  for (size_t i = 0; i < pictures.size(); ++i) pictures[i]->SetActive(i == current);
  pictures[current]->SetLocalScale(glm::vec3(1 + .02f * (seconds - float(current) * pictureTime)));
  // Adding 1 after rounding down makes the countdown run from 15 to 1 and never show 0.
  countdown->SetText(IsOver() ? GetText(Texts::filmIsOver)
                              : UIUtil::GetLanguageText(Texts::rewardIn, {std::to_string(int(length - seconds) + 1)}));
}
