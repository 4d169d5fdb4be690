#include "game/common/platform/web_page.h"

#include <map>

#include "engine/core/text.h"
#include "messages/utf8.h"

using namespace engine;

namespace {

using Attributes = std::map<std::string, std::string>;
constexpr size_t maxParts = 300, maxTextLength = 4000;  // limits for untrusted pages
constexpr std::string_view whitespace = " \t\r\n\f";

char32_t CharacterFromCode(std::string_view digits) {
  const bool hex = digits.starts_with("x");
  const unsigned long number = std::strtoul(std::string(digits.substr(hex)).c_str(), nullptr, hex ? 16 : 10);
  return number > 0x10FFFF ? 0xFFFD : char32_t(number);
}
std::string DecodeEntities(std::string_view text) {  // resolves entities such as &amp;
  static const std::map<std::string_view, char32_t> names = {{"amp", '&'},  {"lt", '<'},    {"gt", '>'},
                                                             {"quot", '"'}, {"apos", '\''}, {"nbsp", ' '}};
  std::string decoded;
  while (!text.empty()) {
    const size_t end = text[0] == '&' ? text.substr(0, 12).find(';') : text.npos;
    if (end == text.npos) {
      decoded += text[0];
      text.remove_prefix(1);
      continue;
    }
    const std::string_view name = text.substr(1, end - 1);
    const auto known = names.find(name);
    const char32_t character = name.starts_with("#")  ? CharacterFromCode(name.substr(1))
                               : known != names.end() ? known->second
                                                      : 0;
    if (character) AppendCharacter(decoded, character);
    else decoded += text.substr(0, end + 1);
    text.remove_prefix(end + 1);
  }
  return decoded;
}
std::string OneLine(std::string_view text) {
  std::string line;
  for (const char c : text) {
    if (whitespace.find(c) == whitespace.npos) line += c;
    else if (!line.empty() && line.back() != ' ') line += ' ';
  }
  return ValidUtf8(Trim(DecodeEntities(std::string_view(line).substr(0, maxTextLength))));
}

// Parse a tag such as "<a href='x' hidden>": first its name, then its attributes.
std::string NameOf(std::string_view& tag) {
  const size_t end = std::min(tag.find_first_of(" \t\r\n\f/>", 1), tag.size());
  std::string name = LowerCase(tag.substr(0, end));
  tag.remove_prefix(end);
  return name;
}
Attributes AttributesOf(std::string_view tag) {
  Attributes all;
  while (true) {
    tag.remove_prefix(std::min(tag.find_first_not_of(" \t\r\n\f/"), tag.size()));
    if (tag.empty()) return all;
    const size_t end = std::min(tag.find_first_of(" \t\r\n\f=", 1), tag.size());
    std::string& value = all[LowerCase(tag.substr(0, end))];
    tag.remove_prefix(end);
    if (!tag.starts_with("=")) continue;
    tag.remove_prefix(1);
    const bool quoted = tag.starts_with("\"") || tag.starts_with("'");
    const std::string_view terminators = quoted ? tag.substr(0, 1) : whitespace;
    if (quoted) tag.remove_prefix(1);
    const size_t ends = std::min(tag.find_first_of(terminators), tag.size());
    value = DecodeEntities(tag.substr(0, ends));
    tag.remove_prefix(std::min(ends + quoted, tag.size()));
  }
}

class Reader {
 public:
  Reader(std::string_view html, const std::string& address) : rest(html), address(address) {}
  WebPage Read() {
    while (!rest.empty() && page.parts.size() < maxParts) {
      const size_t open = std::min(rest.find('<'), rest.size());
      text += rest.substr(0, open);
      rest.remove_prefix(open);
      if (!rest.empty()) Tag();
    }
    EndPart();
    return std::move(page);
  }

 private:
  void Tag() {
    if (rest.starts_with("<!--")) return Skip("-->");
    const size_t close = std::min(rest.find('>'), rest.size());
    std::string_view tag = rest.substr(1, close - 1);
    rest.remove_prefix(std::min(close + 1, rest.size()));
    const std::string name = NameOf(tag);
    for (const char* skipped : {"script", "style", "title"})
      if (name == skipped) return Skip("</" + name), Skip(">");
    static const std::string_view inlineTags =
        " b i em strong span u small code /b /i /em /strong /span /u /small /code ";
    if (inlineTags.find(" " + name + " ") != inlineTags.npos) return;
    EndPart();
    if (name == "a") BeginPart(WebPage::Kind::Link, AttributesOf(tag)["href"]);
    else if (name == "h1" || name == "h2" || name == "h3") BeginPart(WebPage::Kind::Heading, "");
    else if (name == "button") BeginPart(WebPage::Kind::Submit, form);
    else if (name == "form") ++forms, form = AttributesOf(tag)["action"];
    else if (name == "input") Field(AttributesOf(tag));
    else if (name == "img") Picture(AttributesOf(tag));
    else if (name == "meta") Refresh(AttributesOf(tag));
  }
  void Skip(std::string_view end) {
    const size_t at = rest.find(end);
    rest.remove_prefix(at == rest.npos ? rest.size() : at + end.size());
  }
  void BeginPart(WebPage::Kind kind, const std::string& to) {
    next = {.kind = kind, .form = forms};
    if (kind != WebPage::Kind::Heading) next.address = WebPage::AddressFrom(address, to);
  }
  void EndPart() {
    next.text = OneLine(text);
    if (!next.text.empty()) page.parts.push_back(next);
    text.clear();
    next = {};
  }
  void Field(Attributes attributes) {
    const std::string& type = attributes["type"];
    const WebPage::Kind kind = type == "hidden"     ? WebPage::Kind::Hidden
                               : type == "password" ? WebPage::Kind::Secret
                                                    : WebPage::Kind::Field;
    page.parts.push_back({kind, attributes["value"], attributes["name"], attributes["placeholder"],
                          WebPage::AddressFrom(address, form), forms});
  }
  void Picture(Attributes attributes) {
    page.parts.push_back({.kind = WebPage::Kind::Picture,
                          .text = attributes["alt"],
                          .address = WebPage::AddressFrom(address, attributes["src"])});
  }
  void Refresh(Attributes attributes) {
    const std::string& content = attributes["content"];
    const size_t to = LowerCase(content).find("url=");
    if (LowerCase(attributes["http-equiv"]) == "refresh" && to != content.npos)
      page.next = WebPage::AddressFrom(address, Trim(std::string_view(content).substr(to + 4)));
  }

  std::string_view rest;
  const std::string& address;
  std::string text, form;
  int forms = 0;
  WebPage::Part next;
  WebPage page;
};

}  // namespace

WebPage WebPage::Read(std::string_view html, const std::string& address) { return Reader(html, address).Read(); }

std::string WebPage::AddressFrom(const std::string& page, std::string_view link) {
  link = link.substr(0, link.find('#'));
  const size_t end = link.find_first_of(":/?");
  if (end != link.npos && link[end] == ':') return std::string(link);
  const size_t host = std::min(page.find("//"), page.size() - 2) + 2,
               path = std::min(page.find('/', host), page.size()), question = std::min(page.find('?'), page.size());
  if (link.empty()) return page;
  if (link.starts_with("//")) return "https:" + std::string(link);
  if (link[0] == '/') return page.substr(0, path) + std::string(link);
  if (link[0] == '?') return page.substr(0, question) + std::string(link);
  const size_t folder = path < question ? page.rfind('/', question) : page.npos;
  return (folder == page.npos ? page.substr(0, path) + "/" : page.substr(0, folder + 1)) + std::string(link);
}
