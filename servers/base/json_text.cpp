#include "servers/base/json_text.h"

#include "messages/log.h"
#include "messages/utf8.h"

namespace servers {

std::vector<std::string> FieldNames(std::string_view declared) {
  std::vector<std::string> names;
  while (!declared.empty()) names.emplace_back(NextFieldName(declared));
  return names;
}

void JsonWriter::Write(const std::string& text) {
  out += '"';
  for (const char letter : IsAscii(text) ? text : ValidUtf8(text)) {
    if (letter == '"' || letter == '\\') {
      out += '\\';
      out += letter;
    } else if (static_cast<unsigned char>(letter) < ' ') {
      constexpr char digits[] = "0123456789abcdef";
      out += "\\u00";
      out += digits[letter >> 4];
      out += digits[letter & 15];
    } else {
      out += letter;
    }
  }
  out += '"';
}

}  // namespace servers
