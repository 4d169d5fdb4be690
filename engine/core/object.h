#pragma once
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "ref.h"
#include "routine.h"

namespace engine {
class Object;
struct Type;

enum Hook : uint8_t { PhysicsHook, FrameHook, LateHook, HookCount };

// What an object does. A component overrides only the hooks it needs; nobody visits it for the others.
// Few names on purpose: fields and operations of the game's classes must not collide with them.
class Component {
 public:
  Component() : life(Life::Begin()) {}
  virtual ~Component() { life.End(); }
  Component(const Component&) = delete;
  Object& object() const { return *owner; }
  template <class T>
  Running Run(RoutineOf<T> routine) {  // what it gives is for those who wait for it
    return Routines::Start(*this, std::move(routine));
  }
  void Enable(bool on);
  bool IsEnabled() const { return enabled; }
  bool IsLive() const;  // enabled, and shown in the whole tree

  virtual void Created() {}      // once, when first shown; everything linked is there
  virtual void Enabled() {}      // each time it becomes live
  virtual void Started() {}      // once, before the first per-frame hook
  virtual void PhysicsStep() {}  // at a fixed rate, before the frame's own hooks
  virtual void Frame() {}
  virtual void LateFrame() {}  // after all Frame hooks, routines and animation
  virtual void Disabled() {}
  virtual void Destroyed() {}

  Life LifeOf() const { return life; }
  const Type& GetType() const { return *type; }

 private:
  friend class Object;
  friend struct World;
  friend struct TemplateMaker;
  Life life;
  Object* owner = nullptr;
  const Type* type = nullptr;
  bool enabled = true, created = false, started = false, live = false;
  bool ending = false;  // it isn't enabled again, whatever its last hooks do
  int32_t hookIndex[HookCount] = {-1, -1, -1};
};

// The place of a screen's element in its parent, in units of 1920 x 1080.
struct Rect {
  glm::vec2 anchorMin{.5f}, anchorMax{.5f};  // parts of the parent's width and height
  glm::vec2 pivot{.5f};                      // part of its own
  glm::vec2 at{0};                           // of the pivot, from the anchor
  glm::vec2 size{100};                       // in addition to the span between the anchors

  bool operator==(const Rect&) const = default;
};

// Counts what changes in a tree, so that a screen is built again only when it must be.
struct Changes {
  uint32_t count = 1;
};

// Told when an object moves, by itself or with what it belongs to: once, until somebody has asked for its place again.
struct Follower {
  virtual void Moved() = 0;

 protected:
  ~Follower() = default;
};

// A named place in the scene's tree with a transform: left-handed, y up, z forward.
class Object {
 public:
  std::string name;

  explicit Object(std::string n);
  ~Object();
  Object(const Object&) = delete;

  // Shown: its own flag, or with all that is above it.
  bool IsActive() const { return active; }
  bool IsShown() const { return shown; }
  void SetActive(bool on);

  uint8_t Layer() const { return layer; }
  void SetLayer(int to, bool below = false);

  // The tree.
  Object* Parent() const { return parent; }
  enum class Keep { Local, World };
  void SetParent(Object* to, Keep keep = Keep::Local);  // none: the scene
  void SetSibling(size_t index);
  void SetLast() { SetSibling(~size_t(0)); }
  size_t SiblingIndex() const;
  const std::vector<Object*>& Children() const { return children; }
  Ref<Object> Child(size_t i) const { return i < children.size() ? children[i] : nullptr; }
  Ref<Object> Child(std::string_view path) const;      // "Anchors/Map/Text": direct children, hidden ones too
  Ref<Object> Find(std::string_view childName) const;  // at any depth, this object's own children first

  // Components. A search that finds nothing answers with none, which is a fault only when it is used.
  template <class T>
  Ref<T> Get() const {
    for (auto& c : components)
      if (auto* t = dynamic_cast<T*>(c.get())) return t;
    return nullptr;
  }
  template <class T>
  Ref<T> GetBelow() const {  // this object first, then depth first, hidden ones too
    if (Ref<T> t = Get<T>()) return t;
    for (Object* c : children)
      if (Ref<T> t = c->GetBelow<T>()) return t;
    return nullptr;
  }
  template <class T>
  Ref<T> GetAbove() const {  // this object first
    for (const Object* o = this; o; o = o->parent)
      if (Ref<T> t = o->Get<T>()) return t;
    return nullptr;
  }
  template <class T, class F>
  void Each(F f, bool hidden = true) const {        // in the order of GetBelow
    for (size_t i = 0; i < components.size(); ++i)  // f may add to what it goes through
      if (auto* t = dynamic_cast<T*>(components[i].get())) f(*t);
    for (size_t i = 0; i < children.size(); ++i)
      if (hidden || children[i]->active) children[i]->Each<T>(f, hidden);
  }
  template <class T>
  T* Add();
  Component* Add(const Type& type);
  const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

  // Transform. Local: as seen from the parent. Angles in degrees, about x, y and z, read back as 0 to 360.
  glm::vec3 LocalPosition() const;
  void SetLocalPosition(glm::vec3 p);
  glm::quat LocalRotation() const { return rotation; }
  void SetLocalRotation(glm::quat r);
  glm::vec3 LocalAngles() const;
  void SetLocalAngles(glm::vec3 degrees);
  glm::vec3 LocalScale() const { return scale; }
  void SetLocalScale(glm::vec3 s);
  glm::vec3 Position() const { return glm::vec3(Matrix()[3]); }
  void SetPosition(glm::vec3 p);
  glm::quat Rotation() const;
  void SetRotation(glm::quat r);
  glm::vec3 Angles() const;
  void SetAngles(glm::vec3 degrees);
  glm::vec3 WorldScale() const;
  glm::vec3 Right() const { return Rotation() * glm::vec3(1, 0, 0); }
  glm::vec3 Up() const { return Rotation() * glm::vec3(0, 1, 0); }
  glm::vec3 Forward() const { return Rotation() * glm::vec3(0, 0, 1); }
  void SetForward(glm::vec3 direction);  // one without length changes nothing
  void LookAt(glm::vec3 point) { SetForward(point - Position()); }
  const glm::mat4& Matrix() const;  // to the world
  void Follow(Follower* f) { followers.push_back(f); }
  void Unfollow(Follower* f) { std::erase(followers, f); }

  // The rectangle of a screen's element; a plain object has none.
  const Rect* GetRect() const { return rect.get(); }
  void SetRect(const Rect& to);
  glm::vec2 Size() const;        // 0 without a rectangle
  void SetSize(glm::vec2 size);  // the whole size, whatever the anchors are
  glm::vec2 AnchoredPosition() const { return rect ? rect->at : glm::vec2(position); }
  void SetAnchoredPosition(glm::vec2 at);
  float Depth() const { return position.z; }  // local

  // Whoever draws this tree counts the changes of what is shown. None: whoever draws what it belongs to.
  void Watch(Changes* changes);
  void Changed() {
    if (watcher && shown) ++watcher->count;
  }

  Life LifeOf() const { return life; }
  uint32_t TimesHidden() const { return hiddenCount; }  // tells "hidden and shown again" from "never hidden"
  static size_t Count() { return count; }

 private:
  friend struct World;
  friend struct TemplateMaker;
  friend class Component;
  void Refresh();
  void Moved();
  void Tell(Changes* changes);
  glm::vec2 AnchorPoint() const;

  Life life;
  uint8_t layer = 0;
  bool active = true, shown = false, doomed = false, persistent = false;
  bool ending = false;        // it isn't shown again, whatever its last hooks do
  bool watched = false;       // by a watcher of its own
  mutable bool stale = true;  // then everything below is stale too
  uint32_t hiddenCount = 0;
  Object* parent = nullptr;
  Changes* watcher = nullptr;
  std::vector<Object*> children;
  std::vector<std::unique_ptr<Component>> components;
  std::vector<Follower*> followers;
  glm::vec3 position{0}, scale{1};
  glm::quat rotation{1, 0, 0, 0};
  mutable glm::mat4 matrix{1};
  std::unique_ptr<Rect> rect;
  static inline size_t count = 0;
};

glm::quat TurnOf(glm::vec3 degrees);  // about z, then x, then y

inline bool Component::IsLive() const { return enabled && owner->IsShown(); }

// For links that a template may leave out: showing nothing is no fault.
inline void Show(Object* o, bool on = true) {
  if (o) o->SetActive(on);
}
inline void Hide(Object* o) { Show(o, false); }
inline void Show(Component* c, bool on = true) {
  if (c) c->object().SetActive(on);
}
inline void Hide(Component* c) { Show(c, false); }
}  // namespace engine
