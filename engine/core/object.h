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

// The behaviour of an object. A component overrides only the hooks it needs; the others cost nothing. It has few names
// on purpose, because the game's classes must be free to use theirs for fields and functions.
class Component {
 public:
  Component() : life(Life::Begin()) {}
  virtual ~Component() { life.End(); }
  Component(const Component&) = delete;
  Object& object() const { return *owner; }
  template <class T>
  RoutineHandle Run(RoutineOf<T> routine) {  // the routine's result is discarded
    return Routines::Start(*this, std::move(routine));
  }
  void Enable(bool on);
  bool IsEnabled() const { return enabled; }
  bool IsLive() const;  // enabled, and its object is shown

  virtual void Created() {}      // once, when first shown; all links are set
  virtual void Enabled() {}      // each time it becomes live
  virtual void Started() {}      // once, before the first per-frame hook
  virtual void PhysicsStep() {}  // at a fixed rate, before Frame
  virtual void Frame() {}
  virtual void LateFrame() {}  // after all Frame hooks, routines and animation
  virtual void Disabled() {}
  virtual void Destroyed() {}

  Life LifeOf() const { return life; }
  const Type& GetType() const { return *type; }

 private:
  friend class Object;
  friend struct World;
  friend struct TemplateBuilder;
  Life life;
  Object* owner = nullptr;
  const Type* type = nullptr;
  bool enabled = true, created = false, started = false, live = false;
  bool ending = false;  // being destroyed: can't be enabled again
  int32_t hookIndex[HookCount] = {-1, -1, -1};
};

// Placement of a UI element in its parent, in units of a 1920 x 1080 screen.
struct Rect {
  glm::vec2 anchorMin{.5f}, anchorMax{.5f};  // fractions of the parent's size
  glm::vec2 pivot{.5f};                      // fraction of its own size
  glm::vec2 at{0};                           // of the pivot, from the anchor
  glm::vec2 size{100};                       // added to the distance between the anchors

  bool operator==(const Rect&) const = default;
};

// Counts the changes in a tree, so that a screen is only rebuilt when something has changed.
struct Changes {
  uint32_t count = 1;
};

// Notified when an object or one of its ancestors moves: once, until the object's matrix is read again.
struct Follower {
  virtual void Moved() = 0;

 protected:
  ~Follower() = default;
};

// A named node of the scene's tree with a transform. Coordinates are left-handed, y up, z forward.
class Object {
 public:
  std::string name;

  explicit Object(std::string n);
  ~Object();
  Object(const Object&) = delete;

  // IsActive is the object's own flag; IsShown means that all its ancestors are active too.
  bool IsActive() const { return active; }
  bool IsShown() const { return shown; }
  void SetActive(bool on);

  uint8_t Layer() const { return layer; }
  void SetLayer(int to, bool includeDescendants = false);

  // The tree.
  Object* Parent() const { return parent; }
  enum class Keep { Local, World };
  void SetParent(Object* to, Keep keep = Keep::Local);  // null = the scene
  void SetSibling(size_t index);
  void SetLast() { SetSibling(~size_t(0)); }
  size_t SiblingIndex() const;
  const std::vector<Object*>& Children() const { return children; }
  Ref<Object> Child(size_t i) const { return i < children.size() ? children[i] : nullptr; }
  Ref<Object> Child(std::string_view path) const;      // "Anchors/Map/Text": by direct children, including hidden ones
  Ref<Object> Find(std::string_view childName) const;  // at any depth, own children first

  // Components. A search without a result returns null.
  template <class T>
  Ref<T> Get() const {
    for (auto& c : components)
      if (auto* t = dynamic_cast<T*>(c.get())) return t;
    return nullptr;
  }
  template <class T>
  Ref<T> GetInDescendants() const {  // this object first, then depth-first, including hidden ones
    if (Ref<T> t = Get<T>()) return t;
    for (Object* c : children)
      if (Ref<T> t = c->GetInDescendants<T>()) return t;
    return nullptr;
  }
  template <class T>
  Ref<T> GetInAncestors() const {  // this object first
    for (const Object* o = this; o; o = o->parent)
      if (Ref<T> t = o->Get<T>()) return t;
    return nullptr;
  }
  template <class T, class F>
  void Each(F f, bool hidden = true) const {        // this object first, then depth-first
    for (size_t i = 0; i < components.size(); ++i)  // f may add components and children
      if (auto* t = dynamic_cast<T*>(components[i].get())) f(*t);
    for (size_t i = 0; i < children.size(); ++i)
      if (hidden || children[i]->active) children[i]->Each<T>(f, hidden);
  }
  template <class T>
  T* Add();
  Component* Add(const Type& type);
  const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

  // Transform. "Local" is relative to the parent. Angles are in degrees about x, y and z, and read back as 0 to 360.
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
  void SetForward(glm::vec3 direction);  // no-op for a zero vector
  void LookAt(glm::vec3 point) { SetForward(point - Position()); }
  const glm::mat4& Matrix() const;  // local to world
  void Follow(Follower* f) { followers.push_back(f); }
  void Unfollow(Follower* f) { std::erase(followers, f); }

  // The rectangle of a UI element; null for other objects.
  const Rect* GetRect() const { return rect.get(); }
  void SetRect(const Rect& to);
  glm::vec2 Size() const;        // 0 without a rectangle
  void SetSize(glm::vec2 size);  // the total size, whatever the anchors are
  glm::vec2 AnchoredPosition() const { return rect ? rect->at : glm::vec2(position); }
  void SetAnchoredPosition(glm::vec2 at);
  float Depth() const { return position.z; }  // local

  // Counts the visible changes of this tree, for the code that draws it. Null = the parent's counter.
  void Watch(Changes* changes);
  void Changed() {
    if (watcher && shown) ++watcher->count;
  }

  Life LifeOf() const { return life; }
  uint32_t TimesHidden() const { return hiddenCount; }  // tells whether the object was hidden in the meantime
  static size_t Count() { return count; }

 private:
  friend struct World;
  friend struct TemplateBuilder;
  friend class Component;
  void Refresh();
  void Moved();
  void SetWatcher(Changes* changes);
  glm::vec2 AnchorPoint() const;

  Life life;
  uint8_t layer = 0;
  bool active = true, shown = false, isDestroyed = false, persistent = false;
  bool ending = false;        // being destroyed: can't be shown again
  bool watched = false;       // has a counter of its own
  mutable bool stale = true;  // the matrix; all descendants are stale too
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

glm::quat RotationFromAngles(glm::vec3 degrees);  // order: z, then x, then y

inline bool Component::IsLive() const { return enabled && owner->IsShown(); }

// For links that a template may leave out: null is a no-op.
inline void Show(Object* o, bool on = true) {
  if (o) o->SetActive(on);
}
inline void Hide(Object* o) { Show(o, false); }
inline void Show(Component* c, bool on = true) {
  if (c) c->object().SetActive(on);
}
inline void Hide(Component* c) { Show(c, false); }
}  // namespace engine
