#include <fmt/format.h>

#include <chrono>

#include "template.h"

namespace engine {

struct TemplateBuilder {
  const Template& t;
  std::vector<Object*> objects = std::vector<Object*>(t.nodes.size());

  static void Complain(const Template::Line& at, const std::string& what) {
    ContentErrors::Add(at.file ? *at.file : "", at.line, what);
  }
  static bool IsPath(std::string_view text) { return text.find('/') != text.npos; }
  Component& ComponentOf(int node, int component) const {
    return *objects[size_t(node)]->components[size_t(component)];
  }

  size_t built = 0;

  Object* Build() {
    while (built < objects.size()) BuildNode(built++);
    for (auto& l : t.links) Link(l);
    for (auto& b : t.bindings) Bind(b);
    objects[0]->name = t.name;
    return objects[0];
  }
  void BuildNode(size_t i) {
    const Template::Node& n = t.nodes[i];
    Object* o = objects[i] = new Object(n.name);
    if (n.parent >= 0) {
      o->parent = objects[size_t(n.parent)];
      o->parent->children.push_back(o);
    }
    o->active = n.active;
    o->layer = uint8_t(n.layer);
    o->position = n.at;
    o->scale = n.scale;
    if (n.flat) o->rect = std::make_unique<Rect>(n.rect);
    if (n.turn != glm::vec3(0)) o->SetLocalAngles(n.turn);
    o->components.reserve(n.components.size());
    for (const Type* type : n.components) {
      auto& c = o->components.emplace_back(type->make());
      c->owner = o;
      c->type = type;
    }
    for (auto& s : n.settings)
      if (!s.field->kind->Set(reinterpret_cast<char*>(o->components[size_t(s.component)].get()) + s.field->offset,
                              s.text) &&
          (!IsPath(s.text) || ContentErrors::IsFirstReport(s.text)))
        Complain(s.line,
                 fmt::format("{}=\"{}\" cannot be read, or names something that isn't there", s.field->name, s.text));
  }
  void Link(const Template::Linking& l) const {
    void* f = &ComponentOf(l.owner, l.component);
    const FieldType* kind = nullptr;
    for (auto& s : l.path) {
      f = static_cast<char*>(f) + s.field->offset;
      kind = s.field->kind;
      if (s.index >= 0) {
        f = kind->At(f, size_t(s.index));
        kind = kind->Element();
      }
    }
    if (l.source ? !kind->Use(f, *l.source) : !kind->Link(f, *objects[size_t(l.node)]))
      Complain(l.line, fmt::format("{} takes another kind of element", l.path.back().field->name));
  }
  void Bind(const Template::Binding& b) const {
    for (auto& c : objects[size_t(b.node)]->components)
      if (auto* e = dynamic_cast<Events*>(c.get()))
        if (Action* a = e->EventNamed(b.event)) {
          Action added = b.function->bind(&ComponentOf(b.target, b.targetComponent), *b.function, b.constants);
          *a = !*a ? std::move(added) : [first = std::move(*a), added = std::move(added)](const EventArguments& event) {
            first(event);
            added(event);
          };
          return;
        }
  }
};

Object* Template::MakeDetached() const { return TemplateBuilder{*this}.Build(); }
Object* Template::Make(Object* parent) const {
  Object* o = MakeDetached();
  o->SetParent(parent);  // runs the hooks, now that all links are set
  return o;
}

Template::IncrementalBuild::IncrementalBuild(std::shared_ptr<const Template> s)
    : source(std::move(s)), maker(new TemplateBuilder{*source}) {}
Template::IncrementalBuild::~IncrementalBuild() {
  if (maker) World::Destroy(maker->objects[0]);
}
void Template::IncrementalBuild::Continue(double seconds) {
  using Clock = std::chrono::steady_clock;
  const auto start = Clock::now();
  do {
    if (maker->built < maker->objects.size()) maker->BuildNode(maker->built++);
  } while (maker->built < maker->objects.size() && Clock::now() - start < std::chrono::duration<double>(seconds));
}
float Template::IncrementalBuild::Progress() const {
  return maker ? float(maker->built) / float(maker->objects.size()) : 1;
}
Object* Template::IncrementalBuild::Take() { return std::exchange(maker, nullptr)->Build(); }
}  // namespace engine
