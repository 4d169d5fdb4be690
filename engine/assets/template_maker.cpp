#include <fmt/format.h>

#include <chrono>

#include "template.h"

namespace engine {

struct TemplateMaker {
  const Template& t;
  std::vector<Object*> made = std::vector<Object*>(t.nodes.size());

  static void Complain(const Template::Line& at, const std::string& what) {
    ContentErrors::Add(at.file ? *at.file : "", at.line, what);
  }
  static bool IsPath(std::string_view text) { return text.find('/') != text.npos; }
  Component& ComponentOf(int node, int component) const { return *made[size_t(node)]->components[size_t(component)]; }

  size_t built = 0;

  Object* Build() {
    while (built < made.size()) BuildNode(built++);
    for (auto& l : t.links) Link(l);
    for (auto& b : t.bindings) Bind(b);
    made[0]->name = t.name;
    return made[0];
  }
  void BuildNode(size_t i) {
    const Template::Node& n = t.nodes[i];
    Object* o = made[i] = new Object(n.name);
    if (n.parent >= 0) {
      o->parent = made[size_t(n.parent)];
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
          (!IsPath(s.text) || ContentErrors::IsNews(s.text)))
        Complain(s.line,
                 fmt::format("{}=\"{}\" cannot be read, or names something that isn't there", s.field->name, s.text));
  }
  void Link(const Template::Linking& l) const {
    void* f = &ComponentOf(l.owner, l.component);
    const Kind* kind = nullptr;
    for (auto& s : l.path) {
      f = static_cast<char*>(f) + s.field->offset;
      kind = s.field->kind;
      if (s.index >= 0) {
        f = kind->At(f, size_t(s.index));
        kind = kind->Element();
      }
    }
    if (l.source ? !kind->Use(f, *l.source) : !kind->Link(f, *made[size_t(l.node)]))
      Complain(l.line, fmt::format("{} takes another kind of element", l.path.back().field->name));
  }
  void Bind(const Template::Binding& b) const {
    for (auto& c : made[size_t(b.node)]->components)
      if (auto* e = dynamic_cast<Events*>(c.get()))
        if (Action* a = e->EventNamed(b.event)) {
          Action more = b.operation->bind(&ComponentOf(b.target, b.targetComponent), *b.operation, b.constants);
          *a = !*a ? std::move(more) : [first = std::move(*a), more = std::move(more)](const Touched& touched) {
            first(touched);
            more(touched);
          };
          return;
        }
  }
};

Object* Template::MakeDetached() const { return TemplateMaker{*this}.Build(); }
Object* Template::Make(Object* parent) const {
  Object* o = MakeDetached();
  o->SetParent(parent);  // runs the hooks, now that all links are set
  return o;
}

Template::Making::Making(std::shared_ptr<const Template> s) : source(std::move(s)), maker(new TemplateMaker{*source}) {}
Template::Making::~Making() {
  if (maker) World::Destroy(maker->made[0]);
}
void Template::Making::Go(double seconds) {
  using Clock = std::chrono::steady_clock;
  const auto begun = Clock::now();
  do {
    if (maker->built < maker->made.size()) maker->BuildNode(maker->built++);
  } while (maker->built < maker->made.size() && Clock::now() - begun < std::chrono::duration<double>(seconds));
}
float Template::Making::Progress() const { return maker ? float(maker->built) / float(maker->made.size()) : 1; }
Object* Template::Making::Take() { return std::exchange(maker, nullptr)->Build(); }
}  // namespace engine
