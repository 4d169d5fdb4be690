#pragma once
#include <functional>
#include <string>

#include "application.h"
#include "faults.h"
#include "object.h"
#include "time.h"

namespace engine {

// Stages of a frame to which other systems (input, physics, animation, drawing) add their work.
enum class Phase { Events, Simulate, Animate, Draw, End };

// All objects, and the order of a frame: events; work posted by other threads; Started; physics steps; Started for what
// those created; Frame hooks; routines; Started again; animation; LateFrame hooks; drawing; and finally destroying
// objects, changing the scene and AtFrameEnd callbacks.
struct World {
  static void Frame(double seconds);  // real time since the last frame
  static void OnPhase(Phase phase, std::function<void()> work);
  static void Post(std::function<void()> work);        // thread-safe; runs early in the next frame
  static void AtFrameEnd(std::function<void()> work);  // once, after this frame's drawing

  // Objects. Without a parent, an object belongs to the scene. A persistent one and its descendants survive scene
  // changes.
  static Object* Make(std::string name, Object* parent = nullptr);
  static void Destroy(Object* o);  // at the end of the frame; usable until then
  static void Destroy(Component* c);
  static void Persist(Object* o);
  static Object& Root();
  static Ref<Object> Scene();
  // Ends the old scene first, then calls `next`, which returns the new one without a parent.
  static void ChangeScene(std::function<Object*()> next);

  // Searches all shown objects, persistent ones included.
  static Ref<Object> Find(std::string_view name);
  template <class T>
  static Ref<T> FindComponent() {
    return FindShown<T>(Root());
  }

  static void Reset();  // destroys everything; for tests

 private:
  friend class Object;
  friend class Component;
  template <class T>
  static Ref<T> FindShown(Object& in) {
    if (!in.IsShown()) return nullptr;
    if (Ref<T> t = in.Get<T>()) return t;
    for (Object* c : in.Children())
      if (Ref<T> t = FindShown<T>(*c)) return t;
    return nullptr;
  }
  static void Enter(Component& c);
  static void Leave(Component& c);
  static void Start(Component& c);
  static void CallHooks(Hook h);
  static void StartPending();
  static void End(Object* o);
  static void EndFrame();
};

}  // namespace engine
