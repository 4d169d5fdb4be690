#pragma once
#include <functional>
#include <string>

#include "application.h"
#include "faults.h"
#include "object.h"
#include "time.h"

namespace engine {

// What takes part in each frame beside the components: input, physics, animation, drawing.
enum class Phase { Events, Simulate, Animate, Draw, End };

// All objects and the order in which things happen. A frame: events; work handed over by other threads; started;
// physics steps; started again for what those made; per-frame hooks; routines; animation; late hooks; drawing; and
// last what was destroyed, a scene change and whatever waits for the frame's end.
struct World {
  static void Frame(double seconds);  // real time since the last one
  static void OnPhase(Phase phase, std::function<void()> work);
  static void Post(std::function<void()> work);        // from any thread; runs early in the next frame
  static void AtFrameEnd(std::function<void()> work);  // once, after this frame's drawing

  // Objects. Without a parent one belongs to the scene; a persistent one, with all below it, outlives scenes.
  static Object* Make(std::string name, Object* parent = nullptr);
  static void Destroy(Object* o);  // at the end of the frame; until then it is still there
  static void Destroy(Component* c);
  static void Persist(Object* o);
  static Object& Root();
  static Ref<Object> Scene();
  // The old one ends first; the new one comes detached and is attached here.
  static void ChangeScene(std::function<Object*()> next);

  // Among what is shown, in all scenes and among the persistent.
  static Ref<Object> Find(std::string_view name);
  template <class T>
  static Ref<T> FindComponent() {
    return FindShown<T>(Root());
  }

  static void Reset();  // nothing left, as at the start: for tests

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
  static void Visit(Hook h);
  static void StartDue();
  static void End(Object* o);
  static void EndFrame();
};

}  // namespace engine
