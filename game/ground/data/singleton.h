#pragma once
#include <string>

#include "game/engine.h"

// One instance for the whole run, made when it is first asked for.
template <class T>
struct Singleton {
  static T& Instance() {
    static T* one = new T;
    return *one;
  }
};

// A component of which there is one: taken from a scene when one is there (and gone with that scene), else made on an
// object of its own, which outlives scenes.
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
  // Makes the template's copy persistent, unless there is a T already.
  static void Load(const std::string& path) {
    if (World::FindComponent<T>()) return;
    if (auto source = Template::Load(path)) World::Persist(source->Make(&World::Root()));
  }

 private:
  static inline Ref<T> s_instance;
};
