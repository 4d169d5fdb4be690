#pragma once
#include <string>
#include <string_view>
#include <vector>

// The contents of a web page that can be shown without a browser: texts, pictures, links and forms.
struct WebPage {
  enum class Kind { Heading, Text, Link, Field, Secret, Hidden, Submit, Picture };
  struct Part {
    Kind kind = Kind::Text;
    std::string text;     // of a field: its value
    std::string name;     // of a field
    std::string hint;     // placeholder text of a field
    std::string address;  // URL of the link, form or picture
    int form = 0;
  };
  std::vector<Part> parts;
  std::string next;  // URL of an automatic redirect; "" = none

  static WebPage Read(std::string_view html, const std::string& address);
  static std::string AddressFrom(const std::string& page, std::string_view link);
};
