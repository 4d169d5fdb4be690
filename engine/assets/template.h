#pragma once
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "markup.h"

namespace engine {
struct TemplateMaker;

// An authored tree of objects with their components, links and operations; code makes as many copies as it wants.
class Template : public std::enable_shared_from_this<Template> {
 public:
  static constexpr Content::Endings endings = {".xml"};
  static std::shared_ptr<Template> Read(const File& file);
  static std::shared_ptr<Template> Load(std::string_view path) {
    return AssetCache::Load<Template>(path);
  }  // none when missing

  // Everything is built and linked before any hook runs. The copy bears the template's own name.
  Object* Make(Object* parent = nullptr) const;  // no parent: into the scene
  template <class T>
  Ref<T> Make(Object* parent = nullptr) const {
    return Make(parent)->Get<T>();
  }
  Object* MakeDetached() const;  // belongs to nobody yet: nothing runs until it gets a parent

  // The same bit by bit, so that no frame has to wait for a whole scene with all its models.
  class Making {
   public:
    explicit Making(std::shared_ptr<const Template> source);
    ~Making();
    void Go(double seconds);  // goes on for about so long, by one object at least
    float Progress() const;   // 1: all is there
    Object* Take();           // then, and once

   private:
    std::shared_ptr<const Template> source;
    std::unique_ptr<TemplateMaker> maker;
  };
  const std::string& Name() const { return name; }
  const Type* RootType() const { return rootType; }  // what the root element is named after

  // What makes templates short to write:
  //   an attribute may stand for a component of its own: say="18" adds a TextLanguage whose value is 18;
  //   an element may bring another component along: a Button has an Image;
  //   text="Start" or say="15" on an element without such a field is the caption, a Label above it. Its looks come
  //   from the style "caption" and from attributes like text.fontSize="40".
  static void Shorthand(std::string attribute, std::string component, std::string field);
  static void Together(std::string element, std::string component);

  struct Step {
    const Member* field;
    int index;  // -1: not a list
  };
  struct Line {  // where something is written
    std::shared_ptr<const std::string> file;
    int line;
  };
  struct Setting {
    int component;
    Line line;
    const Member* field;
    std::string text;
  };
  struct Linking {
    int node, owner, component;
    Line line;
    std::vector<Step> path;
    const Template* source;  // of a row that code copies
  };
  struct Binding {
    int node;
    std::string event;
    const Member* operation;
    int target, targetComponent;
    std::vector<std::string> constants;
  };
  struct Node {
    std::string name;
    int parent = -1, layer = 0, line = 0;
    bool active = true, flat = false;  // flat: an element of a screen, with a rectangle
    glm::vec3 at{0}, turn{0}, scale{1};
    Rect rect;
    std::vector<const Type*> components;
    std::vector<Setting> settings;
  };

 private:
  friend struct TemplateReader;
  friend struct TemplateMaker;
  std::string file, name;
  std::deque<Node> nodes;
  std::vector<Linking> links;
  std::vector<Binding> bindings;
  std::vector<std::shared_ptr<Template>> inner;  // rows written inside
  const Type* rootType = nullptr;
};

// A row or part that code copies: <Template id="row">...</Template>, or the path of a template of its own.
template <class T>
struct Prototype {
  std::shared_ptr<const Template> source;  // stays, though what it was written in is no longer used

  Ref<T> Make(Object* parent) const {
    if (!source) ThrowMissing(__PRETTY_FUNCTION__);
    return source->Make<T>(parent);
  }
  explicit operator bool() const { return bool(source); }
};
template <class T>
struct KindFor<Prototype<T>> : Kind {
  bool Linked() const override { return true; }
  bool Needed() const override { return true; }
  bool Settable() const override { return true; }
  bool Use(void* f, const Template& t) const override {
    static_cast<Prototype<T>*>(f)->source = t.shared_from_this();
    return IsRight(t);
  }
  bool Set(void* f, std::string_view path) const override {
    auto& p = *static_cast<Prototype<T>*>(f);
    p.source = Template::Load(path);
    return p.source && IsRight(*p.source);
  }

 private:
  static bool IsRight(const Template& t) {
    return t.RootType() && (std::is_same_v<T, Component> || t.RootType()->Is(TypeOf<T>()));
  }
};

// Widgets offer their events to templates by name: click="OnClick_Ready(true)".
struct Events {
  virtual Action* EventNamed(std::string_view name) = 0;

 protected:
  ~Events() = default;
};

}  // namespace engine
