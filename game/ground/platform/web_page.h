#pragma once
#include <string>
#include <string_view>
#include <vector>

// What can be shown of a web page without a browser: its words, what leads elsewhere and what can be filled in.
struct WebPage {
  enum class Kind { Heading, Text, Link, Field, Secret, Hidden, Submit, Picture };
  struct Part {
    Kind kind = Kind::Text;
    std::string text;     // of a field: what stands in it
    std::string name;     // of a field
    std::string hint;     // what to write there
    std::string address;  // where a link leads, a form goes, or a picture lies
    int form = 0;
  };
  std::vector<Part> parts;
  std::string next;  // where it leads by itself; "": it stays

  static WebPage Read(std::string_view html, const std::string& address);
  static std::string AddressFrom(const std::string& page, std::string_view link);
};
