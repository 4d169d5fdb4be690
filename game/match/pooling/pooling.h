#pragma once
#include "engine/core/text.h"
#include "game/engine.h"

// Base of objects that a match needs again and again: they are hidden instead of destroyed, and reused. Their hooks run
// only in matches, and not while the pools are being filled.
struct Pooling : Component {
  virtual void OnAwake() {}   // once
  virtual void OnInit() {}    // each time it is taken from the pool
  virtual void OnStart() {}   // once, before its first frame
  virtual void OnActive() {}  // in the first frame after it was taken
  virtual void OnUpdate() {}
  virtual void OnRemove() {}

  void Remove();   // back to its pool; references to it become null
  void TakeOut();  // takes this same object from the pool again

  int limit = 0;    // max instances per name; one more reuses the oldest; 0 = no limit
  int preload = 0;  // instances per name created before the match; 0 = `limit`

  void Created() override;
  void Enabled() override;
  void Started() override;
  void Frame() override;
  ~Pooling() override { usage.End(); }

 protected:
  bool hidesItself = false;  // after OnRemove(), when it has faded out

 private:
  friend class Pool;
  Life usage;              // ends when the object returns to the pool
  uint64_t useNumber = 0;  // higher the later it was taken
  bool IsPlaying() const;  // false for objects made for the lobby, even while a match is being loaded
  bool m_awake = false, m_onPlay = false;
};

// All objects that one pool has created, in that order.
class Pool {
 public:
  explicit Pool(const char* folder) : folder(folder) {}
  void Prepare(std::string_view name);  // creates and hides as many as `preload` says, at least one
  void Clear();                         // at each change of scene

 protected:
  struct Request {
    std::string_view name;
    Object* parent = nullptr;  // null = the pool's own object
    const glm::vec3* position = nullptr;
    bool search = true;  // reuses a hidden object, if there is one
  };
  Pooling* Take(Request request);
  std::vector<Ref<Pooling>> m_list;

  template <class T>
  static Ref<T> RefTo(Pooling* one) {
    T* t = dynamic_cast<T*>(one);
    return t ? Ref<T>(t, one->usage) : nullptr;
  }

 private:
  Pooling* Find(const Request& request) const;
  Pooling* Oldest(const Request& request) const;
  Pooling* Make(const Request& request);
  Ref<Object> Owner();
  const char* folder;
  Ref<Object> m_owner;
};

// The templates are in the folder named after the type.
template <class T>
struct PoolingList : Pool {
  using Pool::Pool;
  Ref<T> Create(std::string_view name, bool search = true) { return RefTo<T>(Take({.name = name, .search = search})); }
  Ref<T> Create(std::string_view name, glm::vec3 position) {
    return RefTo<T>(Take({.name = name, .position = &position}));
  }
  Ref<T> Create(std::string_view name, Object* parent, bool search = true) {
    return parent ? RefTo<T>(Take({.name = name, .parent = parent, .search = search})) : nullptr;
  }

  template <class Condition>
  Ref<T> First(Condition condition) const {  // among those in use
    for (const Ref<Pooling>& one : m_list)
      if (T* t = one && one->IsLive() ? dynamic_cast<T*>(one.get()) : nullptr; t && condition(*t))
        if (const Ref<T> found = RefTo<T>(one)) return found;
    return nullptr;
  }

  // Returns those in use now. The list doesn't change when they do.
  template <class T2 = T>
  std::vector<Ref<T2>> GetList(std::string_view name = "") const {
    std::vector<Ref<T2>> out;
    Fill(out, name);
    return out;
  }
  template <class T2>
  void Fill(std::vector<Ref<T2>>& out, std::string_view name = "") const {  // the same, into an existing list
    out.clear();
    for (const Ref<Pooling>& one : m_list)
      if (one && one->IsLive() && (name.empty() || SameIgnoringCase(one->object().name, name)))
        if (Ref<T2> t = RefTo<T2>(one)) out.push_back(t);
  }
};
