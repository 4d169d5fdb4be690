#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "engine/core/layers.h"
#include "template.h"

namespace engine {
namespace {
constexpr size_t maxListSize = 10000;

struct Short {
  std::string component, field;
};
std::map<std::string, Short, std::less<>>& Shorthands() {
  static std::map<std::string, Short, std::less<>> all;
  return all;
}
std::multimap<std::string, std::string, std::less<>>& Companions() {
  static std::multimap<std::string, std::string, std::less<>> all;
  return all;
}

// Reads "top left", "fill", "fill top" or numbers, as fractions of the parent's width and height.
bool ReadAnchor(std::string_view text, glm::vec2& min, glm::vec2& max) {
  float four[4];
  if (ReadNumbers(text, four, 4)) {
    min = {four[0], four[1]};
    max = {four[2], four[3]};
    return true;
  }
  if (ReadNumbers(text, four, 2)) {
    min = max = {four[0], four[1]};
    return true;
  }
  min = max = glm::vec2(.5f);
  bool hasX = false, hasY = false, fill = false;
  while (!text.empty()) {
    const std::string_view word = NextPart(text, " ");
    if (word == "left" || word == "right") {
      min.x = max.x = word == "right";
      hasX = true;
    } else if (word == "top" || word == "bottom") {
      min.y = max.y = word == "top";
      hasY = true;
    } else if (word == "fill") fill = true;
    else if (word != "center") return false;
  }
  if (fill && !hasX) {
    min.x = 0;
    max.x = 1;
  }
  if (fill && !hasY) {
    min.y = 0;
    max.y = 1;
  }
  return true;
}
}  // namespace

void Template::Shorthand(std::string attribute, std::string component, std::string field) {
  Shorthands()[std::move(attribute)] = {std::move(component), std::move(field)};
}
void Template::AddCompanion(std::string element, std::string component) {
  Companions().emplace(std::move(element), std::move(component));
}

// Turns elements into a template. Anything unknown in an element is reported with its line.
struct TemplateReader {
  struct Scope {  // where ids and functions are looked up
    const Members* members;
    int node, component;
    std::vector<Template::Step> path;  // to the record, if the scope is one
    std::map<std::string, int, std::less<>> counts;
  };
  Template& out;
  std::vector<Scope> scopes;  // innermost last

  Template::Node& At(int node) { return out.nodes[size_t(node)]; }

  void Read(const Element& e, int parent, bool isParentFlat) {
    const int node = int(out.nodes.size());
    out.nodes.emplace_back().parent = parent;
    At(node).name = e.name;
    At(node).line = e.line;
    AddComponents(e, node);
    Place(e, node, isParentFlat);

    const size_t depth = scopes.size();
    std::vector<Scope> records;
    if (e.Has("id")) {
      std::string_view ids = e.Text("id");
      At(node).name = ids.substr(0, ids.find_first_of(" ["));  // as code and the console call it
      LinkAll(e, node, ids, records, nullptr);
    }
    if (e.Has("name")) At(node).name = e.Text("name");
    for (int c = 0; c < int(At(node).components.size()); ++c)
      scopes.push_back({&At(node).components[size_t(c)]->members, node, c, {}, {}});
    for (auto& r : records) scopes.push_back(std::move(r));

    Element caption;
    ReadAttributes(e, node, caption);
    for (auto& c : e.children)
      if (c.name.starts_with("with.")) ReadAttributes(c, node, caption);
    for (auto& c : e.children) {
      if (c.name.starts_with("with.")) continue;
      if (c.name == "Template") AddRowTemplate(c, node);
      else Read(c, node, At(node).flat);
    }
    if (HasText(caption)) AddCaption(e, node, std::move(caption));
    scopes.resize(depth);
    for (int c = 0; c < int(At(node).components.size()); ++c)
      CheckLinks(e, node, c, At(node).components[size_t(c)]->members);
  }

  void AddComponents(const Element& e, int node) {
    auto add = [&](const Element& at, std::string_view name) {
      const Type* t = Type::Find(name);
      if (!t || !t->make) return at.Complain(fmt::format("there is no component \"{}\"", name));
      At(node).components.push_back(t);
    };
    auto [from, to] = Companions().equal_range(e.name);
    for (auto i = from; i != to; ++i) add(e, i->second);
    if (e.name != "Panel" && e.name != "Object") add(e, e.name);
    if (node == 0 && !At(0).components.empty()) out.rootType = At(0).components.back();
    for (auto& c : e.children)
      if (c.name.starts_with("with.")) add(c, std::string_view(c.name).substr(5));
    if (node == 0 && !out.rootType && !At(0).components.empty()) out.rootType = At(0).components[0];
  }

  // UI elements have a rectangle. An element with an anchor or a size of two numbers is one, and so are all its
  // descendants.
  void Place(const Element& e, int node, bool isParentFlat) {
    auto& n = At(node);
    n.active = e.Flag("shown", true);
    n.flat = e.Has("flat") ? e.Flag("flat")
                           : isParentFlat || e.Has("anchor") ||
                                 (e.Has("size") && !FieldOf(node, "size") && e.Numbers("size").size() == 2);
    if (e.Has("layer")) {
      long layer = 0;
      if (!Layers::Find(e.Text("layer"), layer)) e.Complain(fmt::format("there is no layer \"{}\"", e.Text("layer")));
      n.layer = int(layer);
    } else if (n.parent >= 0) {
      n.layer = At(n.parent).layer;
    }
    n.at = e.Triple("at");
    n.turn = e.Triple("turn");
    n.scale = e.Triple("scale", glm::vec3(1));
    if (!n.flat) return;
    if (e.Has("anchor") && !ReadAnchor(e.Text("anchor"), n.rect.anchorMin, n.rect.anchorMax))
      e.Complain(fmt::format("anchor=\"{}\" is not a valid position", e.Text("anchor")));
    glm::vec2 pivot, same;
    if (e.Has("pivot") && (!ReadAnchor(e.Text("pivot"), pivot, same) || pivot != same))
      e.Complain(fmt::format("pivot=\"{}\" is not a valid position", e.Text("pivot")));
    if (e.Has("pivot")) n.rect.pivot = pivot;
    const bool fills = n.rect.anchorMin != n.rect.anchorMax;
    n.rect.at = glm::vec2(n.at);
    n.rect.size = e.Pair("size", fills ? glm::vec2(n.rect.anchorMin.x != n.rect.anchorMax.x ? 0 : 100,
                                                   n.rect.anchorMin.y != n.rect.anchorMax.y ? 0 : 100)
                                       : glm::vec2(100));
  }

  const Member* FieldOf(int node, std::string_view name, int* component = nullptr) {
    auto& all = At(node).components;
    for (int c = int(all.size()) - 1; c >= 0; --c)
      if (const Member* m = all[size_t(c)]->members.Find(name); m && m->kind && m->kind->Settable()) {
        if (component) *component = c;
        return m;
      }
    return nullptr;
  }

  void ReadAttributes(const Element& e, int node, Element& caption) {
    static const std::set<std::string_view> placementAttributes = {"id",    "name", "shown", "at",    "size", "anchor",
                                                                   "pivot", "turn", "scale", "layer", "flat"};
    const bool with = e.name.starts_with("with.");
    for (auto& [key, value] : e.attributes) {
      int component = 0;
      const Member* field = FieldOf(node, key, &component);
      if (!with && placementAttributes.contains(key) && !(field && !At(node).flat && key == "size")) continue;
      if (field) {
        At(node).settings.push_back({component, {e.file, e.line}, field, value});
      } else if (HasEvent(node, key)) {
        for (std::string_view calls = value; !calls.empty();) Bind(e, node, key, Trim(NextPart(calls, ";")));
      } else if (key == "text" || key.starts_with("text.") || (Shorthands().contains(key) && !IsText(node))) {
        caption.attributes.push_back({key.starts_with("text.") ? key.substr(5) : key, value});
      } else if (auto s = Shorthands().find(key); s != Shorthands().end() && Type::Find(s->second.component)) {
        const Type* t = Type::Find(s->second.component);
        At(node).components.push_back(t);
        At(node).settings.push_back(
            {int(At(node).components.size()) - 1, {e.file, e.line}, t->members.Find(s->second.field), value});
      } else {
        e.Complain(fmt::format("{} has no \"{}\"", e.name, key));
      }
    }
  }
  bool IsText(int node) { return FieldOf(node, "text"); }

  static bool HasText(const Element& caption) {  // false if it only has attributes like fontSize
    return std::any_of(caption.attributes.begin(), caption.attributes.end(),
                       [](auto& a) { return a.name == "text" || Shorthands().contains(a.name); });
  }
  void AddCaption(const Element& e, int node, Element caption) {
    caption.name = "Label";
    caption.file = e.file;
    caption.line = e.line;
    Markup::ApplyStyle(caption, "caption");
    Markup::ApplyStyle(caption, "Label");
    if (!caption.Has("anchor")) caption.attributes.push_back({"anchor", "fill"});
    caption.attributes.push_back({"name", "Text"});
    Read(caption, node, true);
  }

  // ---- links: an id refers to the nearest enclosing component or record with a field of that name

  void LinkAll(const Element& e, int node, std::string_view ids, std::vector<Scope>& records, const Template* source) {
    while (!ids.empty())
      if (const std::string_view id = NextPart(ids, " "); !id.empty()) Link(e, node, id, records, source);
  }
  void Link(const Element& e, int node, std::string_view id, std::vector<Scope>& records, const Template* source) {
    int index = -1;
    if (const size_t b = id.find('['); b != id.npos) {
      index = atoi(std::string(id.substr(b + 1)).c_str());
      id = id.substr(0, b);
    }
    Scope* scope = nullptr;
    const Member* field = nullptr;
    for (auto s = scopes.rbegin(); s != scopes.rend(); ++s)
      if (const Member* m = s->members->Find(id); m && m->kind && m->kind->Linkable()) {
        const bool fits = index < 0 || m->kind->Element();  // "content[0]" doesn't mean ScrollView::content
        if (!field || fits) {
          field = m;
          scope = &*s;
        }
        if (fits) break;
      }
    if (!field) return e.Complain(fmt::format("no enclosing component has a field \"{}\"", id));
    const FieldType* kind = field->kind;
    if (kind->Element()) {
      int& count = scope->counts[std::string(id)];
      index = index < 0 ? count : index;
      if (const size_t slots = kind->FixedSize() ? kind->FixedSize() : maxListSize; size_t(index) >= slots)
        return e.Complain(fmt::format("{} has room for only {}", id, slots));
      count = index + 1;
      kind = kind->Element();
    } else if (index >= 0) {
      return e.Complain(fmt::format("{} is not a list", id));
    }
    auto path = scope->path;
    path.push_back({field, index});
    if (const Members* record = kind->Record())
      records.push_back({record, scope->node, scope->component, std::move(path), {}});
    else out.links.push_back({node, scope->node, scope->component, {e.file, e.line}, std::move(path), source});
  }

  void AddRowTemplate(const Element& e, int node) {
    if (e.children.size() != 1) return e.Complain("a Template must contain exactly one element");
    auto inner = std::make_shared<Template>();
    inner->file = out.file;
    inner->name = e.children[0].name;
    TemplateReader{*inner, {}}.Read(e.children[0], -1, At(node).flat);
    std::vector<Scope> none;
    LinkAll(e, node, e.Text("id"), none, inner.get());
    out.inner.push_back(std::move(inner));
  }

  // Reports links that a class needs but doesn't have, so that a forgotten widget is found before anybody plays.
  void CheckLinks(const Element& e, int node, int component, const Members& members) {
    for (auto& m : members.all) {
      if (!m.kind || !m.kind->Required()) continue;
      std::vector<bool> have(std::max<size_t>(1, m.kind->FixedSize()));
      for (auto& l : out.links)
        if (l.owner == node && l.component == component && l.path[0].field == &m)
          have[std::min(size_t(std::max(0, l.path[0].index)), have.size() - 1)] = true;
      for (auto& s : At(node).settings)  // a row template may be set by its path instead
        if (s.component == component && s.field == &m) have.assign(have.size(), true);
      const auto missing = std::count(have.begin(), have.end(), false);
      if (missing)
        e.Complain(fmt::format("{} has no {}{}", At(node).components[size_t(component)]->name, m.name,
                               have.size() > 1 ? fmt::format(" ({} of {} missing)", missing, have.size()) : ""));
    }
    if (members.base) CheckLinks(e, node, component, *members.base);
  }

  // ---- events

  static Events* EventsOf(Component& c) { return dynamic_cast<Events*>(&c); }
  bool HasEvent(int node, std::string_view event) {
    static std::map<const Type*, std::unique_ptr<Component>> samples;
    for (const Type* t : At(node).components) {
      auto& sample = samples[t];
      if (!sample) sample = t->make();
      if (Events* e = EventsOf(*sample); e && e->EventNamed(event)) return true;
    }
    return false;
  }
  void Bind(const Element& e, int node, std::string event, std::string_view call) {
    const std::string_view name = call.substr(0, call.find('('));
    std::vector<std::string> constants;
    if (name.size() < call.size() && call.back() == ')') {
      std::string_view inside = call.substr(name.size() + 1, call.size() - name.size() - 2);
      while (!inside.empty()) constants.emplace_back(Trim(NextPart(inside, ",")));
    }
    for (auto s = scopes.rbegin(); s != scopes.rend(); ++s)
      if (const Member* m = s->members->Find(name); m && m->bind && s->path.empty()) {
        if (int(constants.size()) > m->argumentCount)
          return e.Complain(fmt::format("{} takes {} values", name, m->argumentCount));
        for (size_t i = 0; i < constants.size(); ++i)
          if (!m->accepts(i, constants[i]))
            return e.Complain(fmt::format("{} doesn't accept \"{}\"", name, constants[i]));
        out.bindings.push_back({node, std::move(event), m, s->node, s->component, std::move(constants)});
        return;
      }
    e.Complain(fmt::format("no enclosing component has a function \"{}\"", name));
  }
};

std::shared_ptr<Template> Template::Read(const File& file) {
  auto t = std::make_shared<Template>();
  t->file = file.name;
  t->name = file.Stem();
  const Element root = Markup::Read(file);
  TemplateReader{*t, {}}.Read(root, -1, false);
  return t;
}
}  // namespace engine
