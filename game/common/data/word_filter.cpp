/*
 * Loads a list of banned words and overwrites their occurrences in a text. Without the list asset,
 * texts pass unchanged.
 */
#include "game/common/data/word_filter.h"

#include "engine/app/data_folder.h"
#include "engine/core/text.h"
#include "game/engine.h"

namespace {
std::string ReadList() {
  const auto list = AssetCache::Load<TextAsset>("InvalidText/InvalidText");
  return list ? list->text : "";
}
// The list is separated by slashes; spaces and line breaks are ignored.
std::vector<std::string> ReadWords() {
  std::vector<std::string> words(1);
  for (char letter : ReadList())
    if (letter == '/') words.emplace_back();
    else if (letter != ' ' && letter != '\n' && letter != '\r') words.back() += letter;
  // Doubled or trailing slashes leave empty words. One of those would match at every position
  // without advancing, and MaskWords would loop forever.
  std::erase(words, "");
  return words;
}
bool EqualIgnoringCase(char a, char b) {
  // Only A to Z are folded; other bytes must match exactly.
  const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 'a' - 'A') : c; };
  return lower(a) == lower(b);
}
}  // namespace

void CopyBannedWords() { DataFolder::WriteInBackground("db", ReadList()); }

std::string MaskWords(std::string text) {
  static const std::vector<std::string> words = ReadWords();
  for (const std::string& word : words) {
    // The stars are counted in UTF-16 units, not bytes, so the text's byte length can change.
    const std::string stars(Utf16Length(word), '*');
    for (auto at = text.begin();;) {
      at = std::search(at, text.end(), word.begin(), word.end(), EqualIgnoringCase);
      if (at == text.end()) break;
      // Replacing can invalidate iterators, so the position is kept as an offset and the search
      // continues behind the stars.
      const auto from = at - text.begin();
      text.replace(size_t(from), word.size(), stars);
      at = text.begin() + from + long(stars.size());
    }
  }
  return text;
}
