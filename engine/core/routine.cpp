#include "routine.h"

#include <memory>
#include <vector>

#include "time.h"
#include "world.h"

namespace engine {
struct RoutineHandle::Task {
  Component* owner = nullptr;
  Life ownerLife, life;
  uint32_t timesHidden = 0;
  uint64_t resumedIn = 0;  // frame number: a routine isn't resumed twice in a frame
  std::coroutine_handle<> root;
  RoutinePromise* promise = nullptr;
  bool busy = false, stopped = false;

  bool IsOwnerAlive() const {
    return ownerLife.IsValid() && owner->object().IsShown() && owner->object().TimesHidden() == timesHidden;
  }

  static inline std::vector<std::unique_ptr<Task>> all, spare;  // in starting order
};

// Recycles the coroutine frames, so that starting a routine allocates nothing in steady play. Disabled under the
// sanitizers, because a pool would hide uses after free.
#if __has_feature(address_sanitizer) || __has_feature(thread_sanitizer)
static constexpr size_t pooledSizes = 1;
#else
static constexpr size_t pooledSizes = 32;
#endif
static constexpr size_t pooledStep = 64;
static std::vector<void*> pool[pooledSizes];

void* RoutinePromise::operator new(size_t size) {
  const size_t c = (size + pooledStep - 1) / pooledStep;
  if (c >= pooledSizes) return ::operator new(size);
  if (pool[c].empty()) return ::operator new(c* pooledStep);
  void* p = pool[c].back();
  pool[c].pop_back();
  return p;
}
void RoutinePromise::operator delete(void* p, size_t size) {
  const size_t c = (size + pooledStep - 1) / pooledStep;
  if (c >= pooledSizes) ::operator delete(p);
  else pool[c].push_back(p);
}

void Routines::Finish(RoutineHandle::Task& t) {
  t.life.End();
  if (!t.busy && t.root) std::exchange(t.root, {}).destroy();
}
void Routines::Resume(RoutineHandle::Task& t) {
  RoutinePromise& promise = *t.promise;
  promise.wait = nullptr;
  t.resumedIn = Time::frameNumber;
  t.busy = true;
  promise.innermost.resume();
  t.busy = false;
  if (t.root.done() && promise.fault && t.ownerLife.IsValid())
    Faults::Guard(*t.owner, "routine", [&] { std::rethrow_exception(promise.fault); });
  if (t.root.done() || t.stopped) Finish(t);
}
RoutineHandle Routines::Start(Component& owner, std::coroutine_handle<> root, RoutinePromise& promise) {
  RoutineHandle r;
  if (!owner.object().IsShown()) {  // routines don't start on hidden objects
    root.destroy();
    return r;
  }
  auto& spare = RoutineHandle::Task::spare;
  std::unique_ptr<RoutineHandle::Task> task =
      spare.empty() ? std::make_unique<RoutineHandle::Task>() : std::move(spare.back());
  if (!spare.empty()) spare.pop_back();
  *task = {&owner, owner.LifeOf(), Life::Begin(), owner.object().TimesHidden(), 0, root, &promise};
  r.life = task->life;
  r.task = task.get();
  RoutineHandle::Task::all.push_back(std::move(task));
  Resume(*r.task);
  return r;
}
void Routines::Step() {
  auto& all = RoutineHandle::Task::all;
  for (size_t i = 0, n = all.size(); i < n; ++i) {
    RoutineHandle::Task& t = *all[i];
    if (!t.root) continue;
    if (!t.IsOwnerAlive()) {
      Finish(t);
      continue;
    }
    if (t.resumedIn == Time::frameNumber) continue;
    bool ready = true, failed = true;
    Faults::Guard(*t.owner, "routine", [&] {
      if (Wait* wait = t.promise->wait) ready = wait->Ready();
      failed = false;
    });
    if (failed || t.stopped) Finish(t);
    else if (ready) Resume(t);
  }
  size_t kept = 0;
  for (auto& t : all)
    if (t->root) std::swap(all[kept++], t);
  for (; all.size() > kept; all.pop_back()) RoutineHandle::Task::spare.push_back(std::move(all.back()));
}
size_t Routines::Count() {
  size_t n = 0;
  for (auto& t : RoutineHandle::Task::all) n += bool(t->root);
  return n;
}

RoutineHandle::operator bool() const { return life.IsValid() && task->IsOwnerAlive(); }
void RoutineHandle::Stop() {
  if (life.IsValid()) {
    task->stopped = true;
    Routines::Finish(*task);
  }
  life = {};
}

Seconds::Seconds(double s) : until(Time::now + s) {}
bool Seconds::Ready() { return Time::now >= until - 1e-9; }
}  // namespace engine
