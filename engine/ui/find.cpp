/*
 * Finds shown elements by a textual path, and describes them by path, text and pixels. AllShown
 * collects the elements canvas by canvas from the bottom; Find narrows them down, each Step taking
 * matches below those of the step before. PathOf goes the other way and tests its candidates with
 * Find until one leads back to the element. WhyNotPressed and ListShown build on these, and on the
 * part of an element that its clip and the canvas leave visible.
 */
#include "find.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

#include "canvas.h"
#include "control.h"
#include "engine/core/screen.h"
#include "input_field.h"
#include "label.h"
#include "pointers.h"

namespace engine {
namespace {
using Objects = std::vector<Object*>;

// A parent comes before its children, and a hidden element drops out with everything below it.
void CollectShown(const Object& in, Objects& to) {
  for (Object* c : in.Children())
    if (c->IsShown()) {
      to.push_back(c);
      CollectShown(*c, to);
    }
}
Objects AllShown() {
  Objects all;
  const auto canvases = Canvas::TopToBottom();
  for (auto c = canvases.rbegin(); c != canvases.rend(); ++c) CollectShown((*c)->object(), all);
  return all;
}
bool IsBelow(const Object* o, const Object* above) {
  while (o && o != above) o = o->Parent();
  // Also true if both are the same element.
  return o;
}
bool HasClass(const Object& o, std::string_view name) {
  return std::any_of(o.Components().begin(), o.Components().end(), [&](auto& c) { return c->GetType().name == name; });
}
std::string OneLine(std::string text) {
  std::replace(text.begin(), text.end(), '\n', ' ');
  return text;
}
bool ShowsText(const Object& o, std::string_view text) {
  bool found = false;
  o.Each<Label>([&](Label& l) { found |= l.IsLive() && OneLine(l.Layout().Plain()) == text; }, false);
  return found;
}

// One name of a path with its brackets.
struct Step {
  // Both point into the path given to Read, which must outlive the step.
  std::string_view name, text;
  int index = -1;
  bool hasText = false;

  // Takes one step off the front of the path. Menu["Play"][0]/Icon gives the name Menu, the text
  // Play and the index 0, and leaves Icon. Quoted text may contain slashes, because it runs up to
  // the next quote that is followed by a bracket.
  static bool Read(std::string_view& path, Step& to) {
    const size_t end = std::min(path.find_first_of("/["), path.size());
    to.name = path.substr(0, end);
    path.remove_prefix(end);
    while (path.starts_with('[')) {
      if (path.starts_with("[\"")) {
        const size_t close = path.find("\"]");
        if (close == path.npos) return false;
        to.text = path.substr(2, close - 2);
        to.hasText = true;
        path.remove_prefix(close + 2);
      } else {
        const auto number = std::from_chars(path.data() + 1, path.data() + path.size(), to.index);
        const size_t close = size_t(number.ptr - path.data());
        // Refuses a missing or negative number, and anything but a closing bracket after it.
        if (number.ec != std::errc() || to.index < 0 || close >= path.size() || path[close] != ']') return false;
        path.remove_prefix(close + 1);
      }
    }
    if (!path.empty() && path[0] != '/') return false;
    path.remove_prefix(std::min<size_t>(1, path.size()));
    return !to.name.empty() || to.hasText || to.index >= 0;
  }

  // Returns the elements that match this step, below those that match the steps before it (`above`).
  Objects Take(const Objects& shown, const Objects& above) const {
    const auto isBelowAny = [](const Object* o, const Objects& others) {
      return std::any_of(others.begin(), others.end(), [&](Object* other) { return o != other && IsBelow(o, other); });
    };
    const auto containsAny = [](const Object* o, const Objects& others) {
      return std::any_of(others.begin(), others.end(), [&](Object* other) { return o != other && IsBelow(other, o); });
    };
    Objects found;
    const auto take = [&](auto matches) {
      for (Object* o : shown)
        if (matches(*o) && (above.empty() || isBelowAny(o, above)) && (!hasText || ShowsText(*o, text)))
          found.push_back(o);
    };
    take([&](Object& o) { return name.empty() || o.name == name; });
    // A class counts only if nothing matched by name.
    if (found.empty()) take([&](Object& o) { return HasClass(o, name); });
    if (hasText)  // only the innermost ones: a row's ancestors contain its text, too
      std::erase_if(found, [&](Object* o) { return containsAny(o, found); });
    // Counts what is left after the filters above, from 0 and in the order of the shown elements.
    if (index < 0) return found;
    return size_t(index) < found.size() ? Objects{found[size_t(index)]} : Objects{};
  }
};

Found Find(const Objects& shown, std::string_view path) {
  Objects above;
  for (std::string_view rest = path; !rest.empty();) {
    Step step;
    if (!Step::Read(rest, step)) return {nullptr, fmt::format("\"{}\" is not a path", path)};
    above = step.Take(shown, above);
    // Has to stop here, because an empty list would let the next step match everywhere. The
    // message ends with the failing step: if Play fails in Menu/Play/Icon, 14 - 4 - 1 = 9
    // characters remain, which is Menu/Play.
    if (above.empty())
      return {nullptr,
              fmt::format("there is no {} now", path.substr(0, path.size() - rest.size() - (rest.empty() ? 0 : 1)))};
  }
  if (above.size() == 1) return {above[0], ""};
  if (above.empty()) return {nullptr, "no path"};
  return {nullptr, fmt::format("{} elements match {}; choose one, as in {}[0]", above.size(), path, path)};
}
}  // namespace

Found FindShown(std::string_view path) { return Find(AllShown(), path); }

// Tries the shortest form first: the name, then an ancestor's name before it, then a numbered
// ancestor, and at last the numbered name itself.
static std::string PathOf(const Object& element, const Objects& shown) {
  auto finds = [&](const std::string& path) { return Find(shown, path).element.get() == &element; };
  auto numbered = [&](const Object& o) {
    int n = 0;
    // Counts in the same order as Take, so the third element called Row becomes Row[2].
    for (const Object* other : shown) {
      if (other == &o) break;
      n += other->name == o.name;
    }
    return fmt::format("{}[{}]", o.name, n);
  };
  if (finds(element.name)) return element.name;
  auto below = [&](auto call) {  // the nearest ancestor whose name makes the path unique
    for (const Object* o = element.Parent(); o && !o->Get<Canvas>(); o = o->Parent())
      if (std::string path = call(*o) + "/" + element.name; finds(path)) return path;
    return std::string();
  };
  if (std::string path = below([](const Object& o) { return o.name; }); !path.empty()) return path;
  if (std::string path = below(numbered); !path.empty()) return path;
  return numbered(element);
}
std::string PathOf(const Object& element) { return PathOf(element, AllShown()); }

std::string TextOf(const Object& element) {
  // A filled input field answers for itself; an empty one leaves it to the labels.
  if (auto field = element.Get<InputField>(); field && !field->text.empty()) return field->Shown();
  std::string all;
  element.Each<Label>(
      [&](Label& l) {
        if (!l.IsLive() || l.text.empty()) return;
        if (!all.empty()) all += " ";
        all += OneLine(l.Layout().Plain());
      },
      false);
  return all;
}

// ---- positions

static Box VisiblePart(Object& element, Canvas*& canvas) {  // in canvas units
  canvas = element.GetInAncestors<Canvas>();
  if (!canvas) return {0, 0, 0, 0};
  const Canvas::Element e = canvas->Locate(element);
  const glm::vec2 half = canvas->object().Size() / 2.f;
  // The canvas has its centre at 0, so its edges are half its size away on either side.
  return e.plane.BoundingBox(e.box).Intersection(e.clip).Intersection({-half.x, -half.y, half.x, half.y});
}
PixelBox PixelsOf(Object& element) {
  Canvas* canvas = nullptr;
  const Box box = VisiblePart(element, canvas);
  if (!canvas || box.left >= box.right || box.bottom >= box.top) return {};
  const glm::vec2 size(Screen::Size()), half = size / 2.f;
  const float scale = canvas->PixelsPerUnit();
  // Here y counts down from the top: at a height of 540 and .5 pixels per unit, a top edge at 100
  // units gives 270 - 50 = 220.
  const glm::vec2 from(box.left * scale + half.x, half.y - box.top * scale),
      to(box.right * scale + half.x, half.y - box.bottom * scale);
  return {glm::ivec2(glm::round(from)), glm::ivec2(glm::round(to))};
}
glm::vec2 PressPoint(Object& element) {
  const PixelBox box = PixelsOf(element);
  return glm::vec2(box.from + box.to) / 2.f;
}

// Returns an empty text if it finds no obstacle. Whether the element is hidden or outside is
// checked first, because the press point needs a visible part.
std::string WhyNotPressed(Object& element) {
  if (!element.IsShown()) return "is hidden";
  const PixelBox box = PixelsOf(element);
  if (box.from.x >= box.to.x || box.from.y >= box.to.y) return "is outside";
  for (Object* o = &element; o; o = o->Parent())
    if (Ref<Control> c = o->Get<Control>(); c && !c->interactable) return "is disabled";
  Ref<Object> top = Pointers::At(PressPoint(element));
  // A press that lands on a descendant or an ancestor still counts as reaching the element.
  if (!top || IsBelow(top, &element) || IsBelow(&element, top)) return "";
  // Another element takes the press. It covers this one only if it is drawn later.
  const Objects shown = AllShown();
  const bool above = std::find(shown.begin(), shown.end(), top.get()) > std::find(shown.begin(), shown.end(), &element);
  return above ? "is covered by " + PathOf(*top, shown) : "";
}

std::vector<ShownElement> ListShown(Object* below) {
  std::vector<ShownElement> out;
  const Objects shown = AllShown();
  for (Object* o : shown) {
    if (below && !IsBelow(o, below)) continue;
    // If several components match, the last one decides.
    const Component* what = nullptr;
    for (auto& c : o->Components())
      if (dynamic_cast<PointerTarget*>(c.get()) || dynamic_cast<Label*>(c.get())) what = c.get();
    if (!what || !what->IsEnabled() || (dynamic_cast<const Label*>(what) && TextOf(*o).empty())) continue;
    if (dynamic_cast<const Label*>(what))  // its control is already in the list
      if (Ref<Control> c = o->GetInAncestors<Control>()) continue;
    // Passing on the collected elements spares PathOf from collecting them again for each entry.
    out.push_back({PathOf(*o, shown), std::string(what->GetType().name), TextOf(*o), PixelsOf(*o)});
  }
  return out;
}
}  // namespace engine
