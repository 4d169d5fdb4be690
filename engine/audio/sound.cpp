#include "sound.h"

#include <atomic>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/assets/markup.h"
#include "recipe.h"

namespace engine {

struct Sound::Made {
  Recipe recipe;
  std::once_flag once;
  std::atomic<bool> done = false;
  bool begun = false;
  std::vector<int16_t> samples;

  const std::vector<int16_t>& Get() {
    std::call_once(once, [&] {
      samples = ToSamples(recipe.Render());
      done = true;
    });
    return samples;
  }

  // Made in the order in which they were needed, on a thread that ends when there is nothing more to do. Music has a
  // thread of its own: it takes seconds, and a shot cannot wait for it.
  static void Later(std::shared_ptr<Made> sound) {
    struct Waiting {
      std::mutex mutex;
      std::deque<std::weak_ptr<Made>> all;
      bool working = false;
    };
    constexpr float longest = 5;                    // of a sound that isn't music
    static Waiting* const queues = new Waiting[2];  // the threads may outlast the static objects
    Waiting& waiting = queues[sound->recipe.all.length > longest];
    std::lock_guard lock(waiting.mutex);
    waiting.all.push_back(sound);
    if (std::exchange(waiting.working, true)) return;
    std::thread([&waiting] {
      for (;;) {
        std::shared_ptr<Made> next;
        {
          std::lock_guard inner(waiting.mutex);
          if (waiting.all.empty()) {
            waiting.working = false;
            return;
          }
          next = waiting.all.front().lock();
          waiting.all.pop_front();
        }
        if (next) next->Get();
      }
    }).detach();
  }
};

std::shared_ptr<Sound> Sound::Read(const File& file) {
  auto sound = std::make_shared<Sound>();
  sound->made = std::make_shared<Made>();
  sound->made->recipe = Recipe::Read(Markup::Read(file));
  sound->length = sound->made->recipe.all.length;
  sound->channels = sound->made->recipe.stereo ? 2 : 1;
  sound->name = file.Stem();
  return sound;
}
bool Sound::IsMade() const { return made->done; }
void Sound::Make() const {
  if (!std::exchange(made->begun, true)) Made::Later(made);
}
const std::vector<int16_t>& Sound::Samples() const { return made->Get(); }
}  // namespace engine
