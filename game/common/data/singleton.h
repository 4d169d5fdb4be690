#pragma once
#include <string>

#include "game/engine.h"

// A single instance for the whole run, created on first use.
template <class T>
struct Singleton {
  static T& Instance() {
    static T* one = new T;
    return *one;
  }
};

// A component with a single instance: the scene's own if there is one (destroyed with that scene), otherwise a new
// object that persists across scenes.
template <class T>
struct MonoSingleTon : Component {
  static Ref<T> Instance() {
    if (!s_instance) s_instance = World::FindComponent<T>();
    if (!s_instance && !Application::IsQuitting()) {
      Object* o = World::Make(std::string(TypeOf<T>().name), &World::Root());
      World::Persist(o);
      s_instance = o->Add<T>();
    }
    return s_instance;
  }
  // Creates a persistent instance from a template, unless there is a T already.
  static void Load(const std::string& path) {
    if (World::FindComponent<T>()) return;
    if (auto source = Template::Load(path)) World::Persist(source->Make(&World::Root()));
  }

 private:
  static inline Ref<T> s_instance;
};
