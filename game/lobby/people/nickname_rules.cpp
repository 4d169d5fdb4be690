#include "game/lobby/people/nickname_rules.h"

#include <sstream>

#include "engine/core/text.h"
#include "game/common/data/language.h"
#include "game/lobby/people/texts.h"

namespace {

bool IsLatin(char32_t c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); }
bool IsHangul(char32_t c) { return c >= 0xAC00 && c <= 0xD7A3; }
bool IsBlank(char32_t c) { return c <= ' ' || c == 0x85 || c == 0xA0 || (c >= 0x2000 && c <= 0x200A) || c == 0x3000; }
bool IsEmoji(char32_t c) { return c > 0xFFFF; }

std::string Capitals(std::string_view text) {
  std::string capitals(text);
  for (char& c : capitals)
    if (c >= 'a' && c <= 'z') c -= 'a' - 'A';
  return capitals;
}

// The first reserved word that the name contains, or "".
std::string ReservedIn(std::string_view nickname) {
  auto list = AssetCache::Load<TextAsset>("CSV/ReservedNames");
  std::istringstream words(list ? list->text : "");
  const std::string name = Capitals(nickname);
  for (std::string word; words >> word;)
    if (name.find(word) != name.npos) return word;
  return "";
}

}  // namespace

std::string CheckNickname(std::string_view nickname) {
  bool blank = false, hangul = false;
  for (std::string_view rest = nickname; !rest.empty();) {
    const std::string_view before = rest;
    const char32_t c = NextCharacter(rest);
    if (IsEmoji(c)) return GetText(Texts::noEmoji);
    blank = blank || IsBlank(c);
    hangul = hangul || IsHangul(c);
    if (!IsLatin(c) && !IsHangul(c) && !IsBlank(c)) return std::string(before.substr(0, before.size() - rest.size()));
  }
  if (blank) return GetText(Texts::noBlanks);
  if (const size_t length = Utf16Length(nickname); length < 2 || length > 12) return GetText(Texts::twoToTwelveLetters);
  if (std::string word = ReservedIn(nickname); !word.empty()) return word;
  return hangul ? GetText(Texts::onlyLatinLetters) : "";
}
