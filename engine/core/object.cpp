#include "object.h"

#include <algorithm>

#include "type.h"
#include "world.h"

namespace engine {

Object::Object(std::string n) : name(std::move(n)), life(Life::Begin()) { ++count; }
Object::~Object() {
  life.End();
  --count;
}

void Component::Enable(bool on) {
  if (enabled == on || (on && ending)) return;
  enabled = on;
  owner->Changed();
  if (created && IsLive() != live) live ? World::Leave(*this) : World::Enter(*this);
}

Component* Object::Add(const Type& type) {
  components.push_back(type.make());
  Component& c = *components.back();
  c.owner = this;
  c.type = &type;
  Changed();
  if (shown) {
    c.created = true;
    Faults::Guard(c, "Created", [&] { c.Created(); });
    if (c.IsLive() && !c.live) World::Enter(c);
  }
  return &c;
}

void Object::SetActive(bool on) {
  if (active == on) return;
  active = on;
  Refresh();
}

// Updates the flags of the whole tree first, then calls every Created, then Enabled or Disabled. A callback may show,
// hide or destroy objects, so each component's state is checked again before its call.
void Object::Refresh() {
  const bool now = active && !ending && parent && parent->shown;
  if (now == shown) return;
  if (watcher) ++watcher->count;
  static std::vector<std::vector<Ref<Object>>> spare;  // reused, so that showing and hiding doesn't allocate
  std::vector<Ref<Object>> changed;
  if (!spare.empty()) {
    changed = std::move(spare.back());
    spare.pop_back();
  }
  auto mark = [&](auto& self, Object& o) -> void {
    const bool isNowShown = o.active && !o.ending && o.parent->shown;
    if (isNowShown == o.shown) return;
    o.shown = isNowShown;
    if (!isNowShown) ++o.hiddenCount;
    changed.push_back(&o);
    for (Object* c : o.children) self(self, *c);
  };
  mark(mark, *this);
  if (now)
    for (auto& r : changed)
      for (size_t i = 0; r && i < r->components.size(); ++i)
        if (Component& c = *r->components[i]; !c.created && r->shown) {
          c.created = true;
          Faults::Guard(c, "Created", [&] { c.Created(); });
        }
  for (auto& r : changed)
    for (size_t i = 0; r && i < r->components.size(); ++i)
      if (Component& c = *r->components[i]; c.created && c.IsLive() != c.live)
        c.IsLive() ? World::Enter(c) : World::Leave(c);
  changed.clear();
  spare.push_back(std::move(changed));
}

void Object::SetLayer(int to, bool includeDescendants) {
  layer = uint8_t(to);
  Changed();
  if (includeDescendants)
    for (Object* c : children) c->SetLayer(to, true);
}

void Object::SetParent(Object* to, Keep keep) {
  if (!to) to = World::Scene() ? World::Scene().get() : &World::Root();
  if (parent == to) return;
  const glm::mat4 worldMatrix = keep == Keep::World ? Matrix() : glm::mat4(1);
  const glm::quat worldRotation = keep == Keep::World ? Rotation() : rotation;
  const glm::vec3 worldScale = WorldScale();
  Changed();
  if (parent) std::erase(parent->children, this);
  parent = to;
  to->children.push_back(this);
  if (!watched && watcher != to->watcher) SetWatcher(to->watcher);
  Moved();
  if (keep == Keep::World) {
    const glm::vec3 parentScale = to->WorldScale();
    for (int i = 0; i < 3; ++i)
      scale[i] = parentScale[i] != 0
                     ? std::copysign(glm::length(glm::vec3(worldMatrix[i])), worldScale[i]) / parentScale[i]
                     : 1;
    SetRotation(worldRotation);
    SetPosition(glm::vec3(worldMatrix[3]));
  }
  Refresh();
}
void Object::SetSibling(size_t index) {
  if (!parent) return;
  auto& all = parent->children;
  const size_t old = SiblingIndex(), now = std::min(index, all.size() - 1);
  if (old == now) return;
  all.erase(all.begin() + long(old));
  all.insert(all.begin() + long(now), this);
  parent->Moved();  // a column has to lay out its children again
}
size_t Object::SiblingIndex() const {
  return parent ? size_t(std::find(parent->children.begin(), parent->children.end(), this) - parent->children.begin())
                : 0;
}
Ref<Object> Object::Child(std::string_view path) const {
  const size_t end = path.find('/');
  for (Object* c : children)
    if (c->name == path.substr(0, end)) return end == path.npos ? Ref<Object>(c) : c->Child(path.substr(end + 1));
  return nullptr;
}
Ref<Object> Object::Find(std::string_view childName) const {
  for (Object* c : children)
    if (c->name == childName) return c;
  for (Object* c : children)
    if (Ref<Object> found = c->Find(childName)) return found;
  return nullptr;
}
void Object::Watch(Changes* changes) {
  watched = changes;
  SetWatcher(changes || !parent ? changes : parent->watcher);
}
void Object::SetWatcher(Changes* changes) {
  watcher = changes;
  for (Object* c : children)
    if (!c->watched) c->SetWatcher(changes);
  Changed();
}

// ---- transform

void Object::Moved() {
  Changed();
  if (stale) return;
  stale = true;
  for (Follower* f : followers) f->Moved();
  for (Object* c : children) c->Moved();
}
const glm::mat4& Object::Matrix() const {
  if (stale) {
    matrix = glm::mat4_cast(rotation);
    for (int i = 0; i < 3; ++i) matrix[i] *= scale[i];
    matrix[3] = glm::vec4(LocalPosition(), 1);
    if (parent) matrix = parent->Matrix() * matrix;
    stale = false;
  }
  return matrix;
}

static glm::vec3 AnglesOf(glm::quat r) {
  // rotation order: z, then x, then y
  const glm::mat3 m = glm::mat3_cast(r);
  const float sinPitch = glm::clamp(-m[2].y, -1.f, 1.f);
  glm::vec3 a(std::asin(sinPitch), 0, 0);
  if (std::abs(sinPitch) < .99999f) {
    a.y = std::atan2(m[2].x, m[2].z);
    a.z = std::atan2(m[0].y, m[1].y);
  } else {
    a.y = std::atan2(-m[0].z, m[0].x);
  }
  a = glm::degrees(a);
  for (int i = 0; i < 3; ++i) a[i] = a[i] < 0 ? a[i] + 360 : a[i];
  return a;
}
glm::quat RotationFromAngles(glm::vec3 degrees) {
  const glm::vec3 a = glm::radians(degrees);
  return glm::angleAxis(a.y, glm::vec3(0, 1, 0)) * glm::angleAxis(a.x, glm::vec3(1, 0, 0)) *
         glm::angleAxis(a.z, glm::vec3(0, 0, 1));
}

glm::vec2 Object::AnchorPoint() const {
  if (!parent || !parent->rect) return {0, 0};
  return (glm::mix(rect->anchorMin, rect->anchorMax, rect->pivot) - parent->rect->pivot) * parent->Size();
}
glm::vec3 Object::LocalPosition() const { return rect ? glm::vec3(AnchorPoint() + rect->at, position.z) : position; }
void Object::SetLocalPosition(glm::vec3 p) {
  if (p == LocalPosition()) return;
  if (rect) rect->at = glm::vec2(p) - AnchorPoint();
  position = p;
  Moved();
}
void Object::SetLocalRotation(glm::quat r) {
  if (r == rotation) return;
  rotation = r;
  Moved();
}
void Object::SetLocalScale(glm::vec3 s) {
  if (s == scale) return;
  scale = s;
  Moved();
}
glm::vec3 Object::LocalAngles() const { return AnglesOf(rotation); }
void Object::SetLocalAngles(glm::vec3 degrees) { SetLocalRotation(RotationFromAngles(degrees)); }
glm::quat Object::Rotation() const { return parent ? parent->Rotation() * rotation : rotation; }
void Object::SetRotation(glm::quat r) {
  SetLocalRotation(glm::normalize(parent ? glm::inverse(parent->Rotation()) * r : r));
}
glm::vec3 Object::Angles() const { return AnglesOf(Rotation()); }
void Object::SetAngles(glm::vec3 degrees) { SetRotation(RotationFromAngles(degrees)); }
glm::vec3 Object::WorldScale() const { return parent ? parent->WorldScale() * scale : scale; }
void Object::SetPosition(glm::vec3 p) {
  SetLocalPosition(parent ? glm::vec3(glm::inverse(parent->Matrix()) * glm::vec4(p, 1)) : p);
}
void Object::SetForward(glm::vec3 direction) {
  const float length = glm::length(direction);
  if (!(length > 1e-6f)) return;
  const glm::vec3 f = direction / length;
  SetAngles(glm::degrees(glm::vec3(-std::asin(glm::clamp(f.y, -1.f, 1.f)), std::atan2(f.x, f.z), 0)));
}

// ---- rectangle

void Object::SetRect(const Rect& to) {
  if (!rect) rect = std::make_unique<Rect>();
  else if (*rect == to) return;
  *rect = to;
  Moved();
}
glm::vec2 Object::Size() const {
  if (!rect) return {0, 0};
  if (rect->anchorMin == rect->anchorMax || !parent) return rect->size;
  return rect->size + (rect->anchorMax - rect->anchorMin) * parent->Size();
}
void Object::SetSize(glm::vec2 size) {
  if (rect && size == Size()) return;
  if (!rect) rect = std::make_unique<Rect>();
  rect->size += size - Size();
  Moved();
}
void Object::SetAnchoredPosition(glm::vec2 at) {
  if (!rect) return SetLocalPosition({at, position.z});
  if (rect->at == at) return;
  rect->at = at;
  Moved();
}
}  // namespace engine
