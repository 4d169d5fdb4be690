#pragma once
#include <any>
#include <map>
#include <typeindex>

#include "game/common/data/singleton.h"

// A registry with one component of each type. Nothing in the game uses it.
struct ScriptMgr : Singleton<ScriptMgr> {
  // Registers the object's component, unless there is one already. Returns the registered one.
  template <class T>
  Ref<T> Add(const Object& go) {
    return std::any_cast<Ref<T>>(_scrpitDic.try_emplace(typeid(T), go.Get<T>()).first->second);
  }
  template <class T>
  Ref<T> Get() const {
    const auto found = _scrpitDic.find(typeid(T));
    return found == _scrpitDic.end() ? nullptr : std::any_cast<Ref<T>>(found->second);
  }
  template <class T>
  void Remove() {
    _scrpitDic.erase(typeid(T));
  }

 private:
  std::map<std::type_index, std::any> _scrpitDic;
};
