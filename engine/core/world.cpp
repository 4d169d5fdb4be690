/*
 * Runs the frame and owns the tree of objects under Root. Components enter and leave the hook
 * lists as they become live or not, and CallHooks goes through these lists at fixed points of
 * Frame. Whatever would disturb a running pass is queued instead: starting, destroying, changing
 * the scene and work from other threads. EndFrame carries out the destruction and the scene change
 * after drawing, so pointers taken earlier in the frame hold until then.
 */
#include "world.h"

#include <algorithm>
#include <mutex>

#include "type.h"

namespace engine {
namespace {
constexpr int maxSteps = 5;  // per frame; time beyond that is dropped

// Reserves enough for a match, so that play doesn't allocate.
template <class T>
struct Preallocated : std::vector<T> {
  Preallocated() { this->reserve(4096); }
};
// Live components by hook. Those that left are null until CallHooks compacts the list.
Preallocated<Component*> hooked[HookCount];
// Number of null entries in each list.
int removedCount[HookCount];
Preallocated<Ref<Component>> toStart;
std::vector<Ref<Object>> toDestroy;
std::vector<Ref<Component>> toRemove;
Ref<Object> scene;
std::function<Object*()> nextScene;
std::vector<std::function<void()>> phases[5], atEnd;
auto& posted = *new std::vector<std::function<void()>>;  // never destroyed: other threads may post until the very end
std::mutex postedMutex;

void RunPhase(Phase phase) {
  static const char* const names[] = {"events", "physics", "animation", "drawing", "frame's end"};
  for (auto& work : phases[int(phase)]) Faults::Guard(names[int(phase)], work);
}
// Takes the list by value: work that adds more work fills the emptied original, which runs in the
// next frame.
void RunAll(std::vector<std::function<void()>> list, const char* what) {
  for (auto& work : list) Faults::Guard(what, work);
}
}  // namespace

Object& World::Root() {
  static Object* root = [] {
    auto* o = new Object("World");
    o->shown = true;
    return o;
  }();
  return *root;
}
Ref<Object> World::Scene() { return scene; }
Object* World::Make(std::string name, Object* parent) {
  auto* o = new Object(std::move(name));
  o->SetParent(parent);
  return o;
}
void World::Persist(Object* o) {
  o->SetParent(&Root(), Object::Keep::World);
  o->persistent = true;
}
Ref<Object> World::Find(std::string_view name) {
  auto search = [&](auto& self, Object& in) -> Object* {
    // A hidden object also hides its descendants from the search. Parents are compared before
    // their children, in depth-first order.
    if (!in.IsShown()) return nullptr;
    if (in.name == name) return &in;
    for (Object* c : in.children)
      if (Object* found = self(self, *c)) return found;
    return nullptr;
  };
  return search(search, Root());
}

// ---- hooks

void World::Enter(Component& c) {
  c.live = true;
  for (int h = 0; h < HookCount; ++h)
    if (c.type->hooks & (1 << h)) {
      // Remembers the position, so that Leave finds the entry without a search.
      c.hookIndex[h] = int32_t(hooked[h].size());
      hooked[h].push_back(&c);
    }
  // Started runs once in a component's life, so one that is enabled again isn't queued.
  if (!c.started) toStart.push_back(&c);
  Faults::Guard(c, "Enabled", [&] { c.Enabled(); });
}
void World::Leave(Component& c) {
  c.live = false;
  for (int h = 0; h < HookCount; ++h)
    if (c.hookIndex[h] >= 0) {
      // Only blanks the entry: CallHooks may be going through this list, and erasing would shift
      // the entries it has yet to visit.
      hooked[h][size_t(c.hookIndex[h])] = nullptr;
      c.hookIndex[h] = -1;
      ++removedCount[h];
    }
  Faults::Guard(c, "Disabled", [&] { c.Disabled(); });
}
void World::Start(Component& c) {
  // One that left before its start is skipped here, and Enter queues it again when it returns.
  if (!c.live || c.started) return;
  // Set before the call, so that Started can't be entered twice.
  c.started = true;
  Faults::Guard(c, "Started", [&] { c.Started(); });
}
void World::StartPending() {
  for (size_t i = 0; i < toStart.size(); ++i)  // Started may show more objects, which then start too
    if (Component* c = toStart[i]) Start(*c);
  toStart.clear();
}
void World::CallHooks(Hook h) {
  static constexpr void (Component::*hooks[])() = {&Component::PhysicsStep, &Component::Frame, &Component::LateFrame};
  static constexpr const char* names[] = {"PhysicsStep", "Frame", "LateFrame"};
  auto& list = hooked[h];
  // Compacts when more than a quarter is null: of 100 entries, 25 may be empty, and 26 trigger it.
  // This happens before the pass, and the stored positions have to follow.
  if (removedCount[h] * 4 > int(list.size())) {
    std::erase(list, nullptr);
    for (size_t i = 0; i < list.size(); ++i) list[i]->hookIndex[h] = int32_t(i);
    removedCount[h] = 0;
  }
  // The size is taken once, so components that enter during the pass wait for the next one. Going
  // by index stays valid if the list grows. Those not yet started are skipped.
  for (size_t i = 0, n = list.size(); i < n; ++i)
    if (Component* c = list[i]; c && c->started) Faults::Guard(*c, names[h], [&] { (c->*hooks[h])(); });
}

// ---- the frame

void World::OnPhase(Phase phase, std::function<void()> work) { phases[int(phase)].push_back(std::move(work)); }
void World::Post(std::function<void()> work) {
  std::lock_guard lock(postedMutex);
  posted.push_back(std::move(work));
}
void World::AtFrameEnd(std::function<void()> work) { atEnd.push_back(std::move(work)); }

void World::Frame(double seconds) {
  ++Time::frameNumber;
  Time::realFrame = seconds;
  Time::realNow += seconds;
  // Kept in a local because Time::frame holds the step's length during physics and is restored
  // afterwards.
  const double frame = seconds * Time::scale;
  Time::frame = frame;
  Time::now += frame;

  RunPhase(Phase::Events);
  std::vector<std::function<void()>> postedWork;
  {
    std::lock_guard lock(postedMutex);
    // Takes the work under the lock but runs it outside, so that it can call Post itself without a
    // deadlock.
    postedWork.swap(posted);
  }
  RunAll(std::move(postedWork), "posted work");
  StartPending();

  double& backlog = Time::physicsBacklog;
  // Frames of 0.04 s run two steps of 1/60 s and carry over about 0.0067 s. A frame of a whole
  // second is cut to five steps. The 1e-9 absorbs rounding, so that a backlog just short of a step
  // still counts as one.
  backlog = std::min(backlog + frame, maxSteps * Time::physicsStep + 1e-9);
  for (Time::frame = Time::physicsStep; backlog >= Time::physicsStep - 1e-9; backlog -= Time::physicsStep) {
    CallHooks(PhysicsHook);
    RunPhase(Phase::Simulate);
  }
  Time::frame = frame;
  StartPending();

  CallHooks(FrameHook);
  Routines::Step();
  StartPending();  // so that nothing is drawn before Started
  RunPhase(Phase::Animate);
  CallHooks(LateHook);
  RunPhase(Phase::Draw);
  EndFrame();
}

void World::Destroy(Object* o) {
  // The flag keeps an object from being queued twice.
  if (!o || o->isDestroyed) return;
  o->isDestroyed = true;
  toDestroy.push_back(o);
}
void World::Destroy(Component* c) {
  if (c) toRemove.push_back(c);
}
// A second call in the same frame replaces the first.
void World::ChangeScene(std::function<Object*()> next) { nextScene = std::move(next); }

void World::End(Object* o) {
  o->ending = true;
  // Deactivates before the Destroyed calls, while the whole subtree still exists. Deleting comes
  // last.
  o->SetActive(false);
  o->Each<Component>([](Component& c) {
    if (c.created) Faults::Guard(c, "Destroyed", [&] { c.Destroyed(); });
  });
  // Unlinked before deletion, so that the parent keeps no dangling pointer.
  if (o->parent) std::erase(o->parent->children, o);
  auto drop = [](auto& self, Object* x) -> void {
    for (Object* c : x->children) self(self, c);
    delete x;
  };
  drop(drop, o);
}
void World::EndFrame() {
  // By index, because Destroyed may queue more objects, which then end in this same loop.
  for (size_t i = 0; i < toDestroy.size(); ++i)
    if (Object* o = toDestroy[i]) End(o);
  toDestroy.clear();
  for (size_t i = 0; i < toRemove.size(); ++i)
    if (Component* c = toRemove[i]) {
      c->ending = true;
      c->Enable(false);
      if (c->created) Faults::Guard(*c, "Destroyed", [&] { c->Destroyed(); });
      // Erasing the owning pointer deletes the component, so it must not be used after this.
      std::erase_if(c->owner->components, [&](auto& x) { return x.get() == c; });
    }
  toRemove.clear();
  if (nextScene) {
    if (Object* old = scene) End(old);
    scene = nullptr;
    Faults::Guard("scene change", [&] {
      // Cleared before the call, so that the function may itself ask for another scene, which
      // comes at the end of the next frame.
      Object* o = std::exchange(nextScene, nullptr)();
      scene = o;
      if (o) o->SetParent(&Root());
    });
  }
  // Runs after the scene change, so these callbacks already see the new scene.
  RunAll(std::exchange(atEnd, {}), "frame's end");
  RunPhase(Phase::End);
}
void World::Reset() {
  while (!Root().Children().empty()) End(Root().Children().back());
  Routines::Step();  // releases routines whose owner has ended, and what they hold
  for (size_t i = 0; i < toDestroy.size(); ++i)
    if (Object* o = toDestroy[i]) End(o);
  scene = nullptr;
  nextScene = nullptr;
  {
    std::lock_guard lock(postedMutex);
    posted.clear();
  }
  // Time::now, the frame number and the work added by OnPhase are kept.
  Time::scale = 1;
  Time::physicsBacklog = 0;
  Application::isQuitting = false;
  Faults::Clear();
  // Emptied last, since the callbacks of ending objects can still add to these lists.
  toStart.clear();
  toDestroy.clear();
  toRemove.clear();
  atEnd.clear();
}
}  // namespace engine
