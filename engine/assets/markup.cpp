/*
 * Reads XML into a tree of Elements in which parameters, repetitions, parts and styles are already
 * worked out. Each file has a Reader of its own; a Use or an inside attribute makes it read a
 * further file through ReadPart, and the finished root is put into the tree of the user. Depth and
 * count are carried along through all of them, so the limits hold for the whole result. Styles
 * come from LoadTheme, which must therefore run before the files that need them are read.
 */
#include "markup.h"

#include <fmt/format.h>

#include <algorithm>
#include <pugixml.hpp>

namespace engine {
namespace {
constexpr int maxDepth = 200;  // of nested elements, parts included
constexpr size_t maxElements = 200000;
// Attributes of a Use that replace those of the part's root.
constexpr std::string_view placementAttributes[] = {"id",     "name",  "shown", "at",    "size",
                                                    "anchor", "pivot", "turn",  "scale", "layer"};

std::map<std::string, Element, std::less<>> styles;

struct Reader {
  std::shared_ptr<const std::string> file;
  std::vector<long> lineEnds;
  int depth;
  // A reference to the counter in Markup::Read, shared by the Readers of all nested parts.
  size_t& count;
  const std::vector<Element>* content = nullptr;  // children of the Use, inserted at the part's <Content/>
  bool contentPlaced = false;

  int Line(const pugi::xml_node& x) const {
    return 1 + int(std::lower_bound(lineEnds.begin(), lineEnds.end(), long(x.offset_debug())) - lineEnds.begin());
  }

  // Fills in {name}, {i+8} and {name=default}. {0} stays: it is a placeholder of the language table.
  static std::string Fill(std::string_view s, const Parameters& p) {
    std::string out;
    while (!s.empty()) {
      const size_t open = s.find('{'), close = open == s.npos ? open : s.find('}', open);
      // A brace that is never closed stays in the text as it is.
      if (close == s.npos) break;
      const std::string_view placeholder = s.substr(open + 1, close - open - 1);
      const bool isParameter = !placeholder.empty() && std::isalpha(uint8_t(placeholder[0]));
      // If this is no parameter, its braces are copied as well: with name=Ann, "{0} of {name}"
      // becomes "{0} of Ann".
      out += s.substr(0, isParameter ? open : close + 1);
      if (isParameter) out += ValueOf(placeholder, p);
      s.remove_prefix(close + 1);
    }
    out += s;
    return out;
  }
  // With i=3, "i+8" gives "11". "name=Bob" gives Bob if name is missing or empty. A missing
  // parameter without a default gives an empty text, also when a number is to be added.
  static std::string ValueOf(std::string_view placeholder, const Parameters& p) {
    const size_t nameEnd = std::min(placeholder.find_first_of("+="), placeholder.size());
    const std::string rest(placeholder.substr(nameEnd));
    const auto found = p.find(placeholder.substr(0, nameEnd));
    const std::string value = found == p.end() ? "" : found->second;
    if (rest.starts_with('=')) return value.empty() ? rest.substr(1) : value;
    if (rest.starts_with('+') && found != p.end()) return std::to_string(atoi(value.c_str()) + atoi(rest.c_str()));
    return value;
  }

  static void Put(Element& e, std::string_view name, std::string value) {
    for (auto& a : e.attributes)
      if (a.name == name) {
        a.value = std::move(value);
        return;
      }
    e.attributes.push_back({std::string(name), std::move(value)});
  }

  // Reads an element as often as its times attribute says, or once without it. Each copy sees its
  // own number as {i}, from 0, which hides the {i} of a repetition around it.
  void Read(const pugi::xml_node& x, const Parameters& p, std::vector<Element>& out) {
    if (!x.attribute("times")) return ReadOnce(x, p, out);
    const int times = atoi(Fill(x.attribute("times").value(), p).c_str());
    if (times < 0 || times > 1000) throw BadContent(Line(x), fmt::format("times=\"{}\" must be 0 to 1000", times));
    const std::string stepText = Fill(x.attribute("step").value(), p);
    const auto step = ReadNumbers(stepText);
    if (!step) ContentErrors::Add(*file, Line(x), fmt::format("step=\"{}\" is not a list of numbers", stepText));
    for (int i = 0; i < times; ++i) {
      Parameters inner = p;
      inner["i"] = std::to_string(i);
      // One copy can add no element or several, as <Content/> does, so the range to shift is
      // measured rather than assumed.
      const size_t first = out.size();
      ReadOnce(x, inner, out);
      if (step && !step->empty() && i)
        for (size_t k = first; k < out.size(); ++k) Shift(out[k], *step, i);
    }
  }
  // Moves a copy by step times its number: at="10 5" with step="0 40" gives "10 85" for copy 2.
  // Missing numbers count as 0.
  static void Shift(Element& e, const std::vector<float>& step, int times) {
    std::vector<float> at = e.Numbers("at");
    at.resize(std::max({at.size(), step.size(), size_t(2)}));
    std::string text;
    for (size_t i = 0; i < at.size(); ++i)
      text += fmt::format("{}{}", i ? " " : "", at[i] + (i < step.size() ? step[i] * float(times) : 0));
    Put(e, "at", text);
  }

  void Count(const pugi::xml_node& x) {
    if (++count > maxElements || depth > maxDepth)
      throw BadContent(Line(x), "too many elements: does a part use itself?");
  }
  // Inserted children are counted again at each place, because each place gets a full copy of
  // them.
  void CountAll(const std::vector<Element>& elements, const pugi::xml_node& x) {
    for (const Element& e : elements) {
      Count(x);
      CountAll(e.children, x);
    }
  }
  void ReadOnce(const pugi::xml_node& x, const Parameters& p, std::vector<Element>& out) {
    if (std::string_view(x.name()) == "Content") {
      contentPlaced = true;
      // The children were read by the file that contains the Use, with that file's parameters.
      // Without a Use there are none, and <Content/> leaves nothing behind.
      if (content) CountAll(*content, x);
      if (content) out.insert(out.end(), content->begin(), content->end());
      return;
    }
    Count(x);
    Element e;
    e.name = x.name();
    e.file = file;
    e.line = Line(x);
    for (auto a : x.attributes()) {
      if (e.Has(a.name())) throw BadContent(e.line, fmt::format("{} is set twice", a.name()));
      const std::string_view name = a.name();
      // Both were used up by Read. Without times, a step is an ordinary attribute and stays.
      if (!x.attribute("times") || (name != "times" && name != "step"))
        e.attributes.push_back({a.name(), Fill(a.value(), p)});
    }
    ++depth;
    for (auto c : x.children())
      if (c.type() == pugi::node_element) Read(c, p, e.children);
    --depth;
    // A Use gets no style itself: its attributes are parameters for the part, and the part's root
    // was styled when it was read.
    if (e.name == "Use") return Use(std::move(e), p, out);
    if (e.Has("style")) {
      std::string_view names = e.Text("style");
      // No complaint while no styles are loaded at all, since then every name would be unknown.
      if (!styles.empty() && !styles.contains(names)) e.Complain(fmt::format("the theme has no style \"{}\"", names));
      Markup::ApplyStyle(e, std::string(names));
    }
    // ApplyStyle only adds what is missing, so the order sets the priority: the element's own
    // attributes, then its named style, then the style called like the element.
    Markup::ApplyStyle(e, e.name);
    // After the styles, because the inside attribute may come from one, and the part gets the
    // styled values as parameters.
    AddInside(e);
    std::erase_if(e.attributes, [](auto& a) { return a.name == "style"; });
    out.push_back(std::move(e));
  }

  // inside="parts/slider": appends that part to the children, so it is drawn on top of them.
  void AddInside(Element& e) {
    // A Style keeps the attribute, so that it reaches the elements that use the style.
    if (e.name == "Style" || !e.Has("inside")) return;
    // A copy, because the next line deletes the attribute that the text belongs to.
    const std::string path(e.Text("inside"));
    std::erase_if(e.attributes, [](auto& a) { return a.name == "inside"; });
    if (path.empty()) return;
    auto part = Content::Read(path, {".xml"});
    if (!part) return ReportMissing(e, path);
    Parameters p;
    for (auto& a : e.attributes) p[a.name] = a.value;
    if (auto root = ReadPart(*part, p, nullptr)) e.children.push_back(std::move(*root));
  }

  void Use(Element use, const Parameters& outer, std::vector<Element>& out) {
    const std::string path(use.Text("template", use.Text("model")));
    auto part = Content::Read(path, {".xml"});
    if (!part) return ReportMissing(use, path);
    Parameters p;
    // Of the outer parameters only i is passed on. Others must be handed over as attributes, such
    // as name="{name}".
    if (auto i = outer.find("i"); i != outer.end()) p["i"] = i->second;
    for (auto& a : use.attributes) p[a.name] = a.value;
    auto root = ReadPart(*part, p, &use.children);
    if (!root) return;
    // Done on the finished root, so the placement given by the Use wins over the part's own
    // attributes and styles.
    for (std::string_view name : placementAttributes)
      if (use.Has(name)) Put(*root, name, std::string(use.Text(name)));
    out.push_back(std::move(*root));
  }

  // A missing part is left out; the rest of the file is still used.
  static void ReportMissing(const Element& user, const std::string& path) {
    if (ContentErrors::IsFirstReport(path)) user.Complain(fmt::format("there is no part \"{}\"", path));
  }
  std::optional<Element> ReadPart(const File& part, const Parameters& p, const std::vector<Element>* inside) {
    try {
      return ReadFile(part, p, depth + 1, count, inside);
    } catch (const BadContent& e) {
      // A broken part is logged and left out, and its user goes on. But count isn't reset: once
      // maxElements is exceeded, the next element in any enclosing file fails as well.
      ContentErrors::Add(part, e);
      return {};
    }
  }

  static Element ReadFile(const File& file, const Parameters& p, int depth, size_t& count,
                          const std::vector<Element>* content);
};

Element Reader::ReadFile(const File& file, const Parameters& p, int depth, size_t& count,
                         const std::vector<Element>* content) {
  pugi::xml_document doc;
  Reader r{std::make_shared<std::string>(file.name), {}, depth, count, content};
  // Collected before parsing, because a syntax error needs them for its line number.
  for (size_t i = file.bytes.find('\n'); i != file.bytes.npos; i = file.bytes.find('\n', i + 1))
    r.lineEnds.push_back(long(i));
  if (auto result = doc.load_buffer(file.bytes.data(), file.bytes.size()); !result)
    throw BadContent(
        1 + int(std::lower_bound(r.lineEnds.begin(), r.lineEnds.end(), result.offset) - r.lineEnds.begin()),
        result.status == pugi::status_no_document_element ? "the file is empty" : result.description());
  std::vector<Element> roots;
  for (auto x : doc.children())
    if (x.type() == pugi::node_element) {
      if (!roots.empty()) throw BadContent(r.Line(x), "a second root element");
      r.Read(x, p, roots);
    }
  // Also reached if the root is a Use whose part is missing or broken.
  if (roots.empty()) throw BadContent(1, "there is no root element");
  // A part without <Content/> gets the children of the Use at the end of its root.
  if (content && !r.contentPlaced) roots[0].children.insert(roots[0].children.end(), content->begin(), content->end());
  return std::move(roots[0]);
}
}  // namespace

Element Markup::Read(const File& file, const Parameters& parameters) {
  size_t count = 0;
  return Reader::ReadFile(file, parameters, 0, count, nullptr);
}

// Follows the chain of base styles and adds the attributes that the element doesn't have yet, so
// the nearer style wins: if "title" has size=20 and its base "text" has size=12 and bold=true, the
// element gets size=20 and bold=true. The limit of 8 ends a chain that leads back to itself.
void Markup::ApplyStyle(Element& e, std::string_view style) {
  std::string next(style);
  for (int nested = 0; !next.empty() && nested < 8; ++nested) {
    auto i = styles.find(next);
    if (i == styles.end()) return;
    for (auto& a : i->second.attributes)
      if (a.name != "name" && a.name != "base" && !e.Has(a.name)) e.attributes.push_back(a);
    next = i->second.Text("base");
  }
}

bool Markup::LoadTheme(const std::string& path) {
  // The old styles go first: they must neither remain if the new theme fails nor be applied to its
  // elements while it is read.
  styles.clear();
  auto file = Content::Read(path, {".xml"});
  if (!file) {
    ContentErrors::Add(path, 0, "the theme is missing");
    return false;
  }
  try {
    // Taking the member directly keeps the whole temporary Element alive during the loop; a
    // function returning a reference to it would not.
    for (Element& e : Read(*file).children) {
      Colour c;
      if (e.name == "Style") {
        // The base is looked up only when a style is applied, so styles may stand in any order in
        // the theme. A later one of the same name replaces the earlier.
        styles[std::string(e.Text("name"))] = std::move(e);
      } else if (e.name == "Colour" && Colour::Read(e.Text("is"), c)) {
        Colour::Name(std::string(e.Text("name")), c);
      } else {
        e.Complain("not a valid Style or Colour");
      }
    }
    return true;
  } catch (const BadContent& e) {
    ContentErrors::Add(*file, e);
    return false;
  }
}

// ---- elements

const std::string* Element::Find(std::string_view attribute) const {
  // The pointer, like the view that Text returns, is good only until the attributes change.
  for (auto& a : attributes)
    if (a.name == attribute) return &a.value;
  return nullptr;
}
std::string_view Element::Text(std::string_view attribute, std::string_view fallback) const {
  const std::string* value = Find(attribute);
  return value ? std::string_view(*value) : fallback;
}
// A missing attribute gives an empty list silently, an invalid one after a complaint. Number, Pair
// and Triple answer both with their fallback.
std::vector<float> Element::Numbers(std::string_view attribute, size_t min, size_t max, const char* wanted) const {
  const std::string* value = Find(attribute);
  if (!value) return {};
  if (auto read = ReadNumbers(*value); read && read->size() >= min && read->size() <= max) return *std::move(read);
  Complain(fmt::format("{}=\"{}\" is not {}", attribute, *value, wanted));
  return {};
}
std::vector<float> Element::Numbers(std::string_view attribute) const {
  return Numbers(attribute, 0, std::string::npos, "a list of numbers");
}
float Element::Number(std::string_view attribute, float fallback) const {
  const auto n = Numbers(attribute, 1, 1, "one number");
  return n.empty() ? fallback : n[0];
}
bool Element::Flag(std::string_view attribute, bool fallback) const {
  const std::string* value = Find(attribute);
  if (!value) return fallback;
  if (*value != "true" && *value != "false") Complain(fmt::format("{} must be true or false", attribute));
  // Any invalid text counts as false, whatever the fallback.
  return *value == "true";
}
glm::vec2 Element::Pair(std::string_view attribute, glm::vec2 fallback) const {
  const auto n = Numbers(attribute, 1, 2, "one or two numbers");
  // A single number serves for both: "5" gives (5, 5).
  return n.empty() ? fallback : glm::vec2(n[0], n.back());
}
glm::vec3 Element::Triple(std::string_view attribute, glm::vec3 fallback) const {
  const auto n = Numbers(attribute, 1, 3, "one to three numbers");
  if (n.empty()) return fallback;
  // Two numbers leave z to the fallback. Otherwise the middle index does for both sizes: "5" gives
  // (5, 5, 5) by index 0, and "1 2 3" takes its y from index 1.
  return n.size() == 2 ? glm::vec3(n[0], n[1], fallback.z) : glm::vec3(n[0], n[n.size() / 2], n.back());
}
void Element::Complain(const std::string& what) const { ContentErrors::Add(file ? *file : "", line, what); }
// Unlike Complain, this ends the reading. The exception carries the element's own file, which may
// be a part and not the file being read.
void Element::Fail(const std::string& what) const { throw BadContent(line, what, file ? *file : ""); }
}  // namespace engine
