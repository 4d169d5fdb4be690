#pragma once
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "markup.h"

namespace engine {
struct TemplateBuilder;

// An authored tree of objects with their components, links and event handlers. Code can create any number of copies.
class Template : public std::enable_shared_from_this<Template> {
 public:
  static constexpr Content::Endings endings = {".xml"};
  static std::shared_ptr<Template> Read(const File& file);
  // Returns null if the template is missing or broken.
  static std::shared_ptr<Template> Load(std::string_view path) { return AssetCache::Load<Template>(path); }

  // Builds and links everything before any hook runs. The copy is named after the template.
  Object* Make(Object* parent = nullptr) const;  // no parent: added to the scene
  template <class T>
  Ref<T> Make(Object* parent = nullptr) const {
    return Make(parent)->Get<T>();
  }
  Object* MakeDetached() const;  // has no parent yet; its hooks run once it gets one

  // Builds a copy in small steps, so that a whole scene with all its models doesn't block a frame.
  class IncrementalBuild {
   public:
    explicit IncrementalBuild(std::shared_ptr<const Template> source);
    ~IncrementalBuild();
    void Continue(double seconds);  // builds at least one object, then stops after this time
    float Progress() const;         // 1 = all objects are built
    Object* Take();                 // finishes and returns the copy; call only once

   private:
    std::shared_ptr<const Template> source;
    std::unique_ptr<TemplateBuilder> maker;
  };
  const std::string& Name() const { return name; }
  const Type* RootType() const { return rootType; }  // the component that the root element is named after

  // Shortcuts for templates:
  //   an attribute may add a component: say="18" adds a TextLanguage whose value is 18;
  //   an element may add a second component: a Button has an Image;
  //   text="Start" or say="15" on an element without such a field adds a caption, which is a child Label. The style
  //   "caption" and attributes like text.fontSize="40" define its appearance.
  static void Shorthand(std::string attribute, std::string component, std::string field);
  static void AddCompanion(std::string element, std::string component);

  struct Step {
    const Member* field;
    int index;  // -1 = not a list
  };
  struct Line {  // position in a source file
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
    const Template* source;  // row template to store in the field; null = store the object
  };
  struct Binding {
    int node;
    std::string event;
    const Member* function;
    int target, targetComponent;
    std::vector<std::string> constants;
  };
  struct Node {
    std::string name;
    int parent = -1, layer = 0, line = 0;
    bool active = true, flat = false;  // flat: UI element with a rectangle
    glm::vec3 at{0}, turn{0}, scale{1};
    Rect rect;
    std::vector<const Type*> components;
    std::vector<Setting> settings;
  };

 private:
  friend struct TemplateReader;
  friend struct TemplateBuilder;
  std::string file, name;
  std::deque<Node> nodes;
  std::vector<Linking> links;
  std::vector<Binding> bindings;
  std::vector<std::shared_ptr<Template>> inner;  // row templates defined inside this one
  const Type* rootType = nullptr;
};

// A row or part that code makes copies of: <Template id="row">...</Template>, or the path of a separate template.
template <class T>
struct Prototype {
  std::shared_ptr<const Template> source;  // stays valid when the surrounding template is dropped

  Ref<T> Make(Object* parent) const {
    if (!source) ThrowNullReference(__PRETTY_FUNCTION__);
    return source->Make<T>(parent);
  }
  explicit operator bool() const { return bool(source); }
};
template <class T>
struct FieldTypeFor<Prototype<T>> : FieldType {
  bool Linkable() const override { return true; }
  bool Required() const override { return true; }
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

// Gives templates access to a widget's events by name: click="OnClick_Ready(true)".
struct Events {
  virtual Action* EventNamed(std::string_view name) = 0;

 protected:
  ~Events() = default;
};

}  // namespace engine
