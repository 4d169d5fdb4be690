#pragma once
#include "game/engine.h"

// What a match needs again and again: put away instead of destroyed, and handed out again. Its hooks run in matches
// only, and not while the pools are being filled.
struct Pooling : Component {
  virtual void OnAwake() {}   // once
  virtual void OnInit() {}    // each time it is handed out
  virtual void OnStart() {}   // once, before its first frame
  virtual void OnActive() {}  // in the first frame after it was handed out
  virtual void OnUpdate() {}
  virtual void OnRemove() {}

  void Remove();   // back to its pool; references to it end
  void TakeOut();  // this very one again

  int most = 0;   // of its name at a time: one more takes the place of the oldest; 0: as many as are wanted
  int ready = 0;  // made before the match; 0: as many as there may be

  void Created() override;
  void Enabled() override;
  void Started() override;
  void Frame() override;
  ~Pooling() override { use.End(); }

 protected:
  bool hidesItself = false;  // after OnRemove, when it has faded

 private:
  friend class Pool;
  Life use;                // ends when it goes back into the pool
  uint64_t taken = 0;      // the later it was handed out, the higher
  bool IsPlaying() const;  // what was made for the lobby never does, though it is still there while a match is loaded
  bool m_awake = false, m_onPlay = false;
};

// All that one pool has made, in that order.
class Pool {
 public:
  explicit Pool(const char* folder) : folder(folder) {}
  void Prepare(std::string_view name);  // makes as many as are to be ready, at least one, and puts them away
  void Clear();                         // at each change of the scene

 protected:
  struct Wish {
    std::string_view name;
    Object* parent = nullptr;  // none: the pool's own place
    const glm::vec3* position = nullptr;
    bool search = true;  // takes one that was put away, if there is one
  };
  Pooling* Take(const Wish& wish);
  std::vector<Ref<Pooling>> m_list;

  template <class T>
  static Ref<T> HandedOut(Pooling* one) {
    T* t = dynamic_cast<T*>(one);
    return t ? Ref<T>(t, one->use) : nullptr;
  }

 private:
  Pooling* Find(const Wish& wish) const;
  Pooling* Oldest(const Wish& wish) const;
  Pooling* Make(const Wish& wish);
  Ref<Object> Owner();
  const char* folder;
  Ref<Object> m_owner;
};

// Templates lie in the folder named after the type.
template <class T>
struct PoolingList : Pool {
  using Pool::Pool;
  Ref<T> Create(std::string_view name, bool search = true) {
    return HandedOut<T>(Take({.name = name, .search = search}));
  }
  Ref<T> Create(std::string_view name, glm::vec3 position) {
    return HandedOut<T>(Take({.name = name, .position = &position}));
  }
  Ref<T> Create(std::string_view name, Object* parent, bool search = true) {
    return parent ? HandedOut<T>(Take({.name = name, .parent = parent, .search = search})) : nullptr;
  }

  template <class Condition>
  Ref<T> First(Condition condition) const {  // in use, of that kind
    for (const Ref<Pooling>& one : m_list)
      if (T* t = one && one->IsLive() ? dynamic_cast<T*>(one.get()) : nullptr; t && condition(*t))
        if (const Ref<T> found = HandedOut<T>(one)) return found;
    return nullptr;
  }

  // Those in use now; the list stays as it is while they come and go.
  template <class T2 = T>
  std::vector<Ref<T2>> GetList(std::string_view name = "") const {
    std::vector<Ref<T2>> out;
    Fill(out, name);
    return out;
  }
  template <class T2>
  void Fill(std::vector<Ref<T2>>& out, std::string_view name = "") const {  // the same, for lists that are kept
    out.clear();
    for (const Ref<Pooling>& one : m_list)
      if (one && one->IsLive() && (name.empty() || one->object().name == name))
        if (Ref<T2> t = HandedOut<T2>(one)) out.push_back(t);
  }
};
