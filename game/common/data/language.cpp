/*
 * Looks up texts by id in the language the player has chosen. The table is read when first needed
 * and kept; Use() puts another in its place or, given null, drops it, so that the next lookup
 * reads the file again. Chosen() likewise settles the language at first need, from the saved
 * setting. ChangeLanguage() replaces it in memory and then refreshes the texts on show.
 */
#include "game/common/data/language.h"

#include <algorithm>
#include <unordered_map>

#include "engine/text/formatting.h"
#include "game/common/data/game_optione.h"
#include "game/common/data/text_formats.h"
#include "game/common/data/text_language.h"
#include "messages/numbers.h"

namespace {
using Language = TLanguageManager::Language;
constexpr Language lastLanguage = Language::Filipino;
// A language's number is directly the index of its column, with the id at 0. A new language
// therefore needs its column at the end and lastLanguage moved on.
constexpr size_t columns = size_t(lastLanguage) + 1;  // the id, and a text in each language

// Lines are split at every comma and quotes have no meaning, so texts can't contain commas.
struct Table {
  // Must live as long as `lines`, whose cells are views into its text.
  std::shared_ptr<TextAsset> file;
  std::unordered_map<int, std::array<std::string_view, columns>> lines;
  int maxId = 0;

  explicit Table(std::shared_ptr<TextAsset> from) : file(std::move(from)) {
    std::string_view rest = file->text;
    for (int number = 1; !rest.empty(); ++number) {
      const std::string_view line = NextPart(rest, "\n");
      if (number > 1) AddLine(line, number);
    }
  }
  void AddLine(std::string_view line, int number) {
    if (line.ends_with('\r')) line.remove_suffix(1);
    const auto cells = FirstFields<columns>(line);
    // An id that isn't a number counts as 0, whereas a line with too few cells gets -1 and is
    // logged and skipped. If an id occurs twice, the later line wins.
    const int id = cells ? ReadNumber<int>((*cells)[0]).value_or(0) : -1;
    if (id < 0) return Log::Line("{}:{}: expected an id and {} texts", file->name, number, columns - 1);
    lines[id] = *cells;
    maxId = std::max(maxId, id);
  }
};
std::unique_ptr<Table> texts;
Language chosen = Language::None;

bool Load() {
  if (!texts)
    if (auto file = Content::Read("CSV/Language", TextAsset::endings)) TLanguageManager::Use(TextAsset::Read(*file));
  return bool(texts);
}

std::string WithLineBreaks(std::string_view text) {
  std::string out;
  out.reserve(text.size());
  for (size_t i = 0; i < text.size(); ++i)
    if (text.substr(i, 2) == "\\n") {
      // The table writes a line break as a backslash and an n, since a real one would end the
      // line; the extra step skips the n.
      out += '\n';
      ++i;
    } else out += text[i];
  return out;
}
}  // namespace

void TLanguageManager::Init() {
  if (!Load()) throw std::runtime_error("no language table");
  chosen = Language::None;
  Chosen();
}
void TLanguageManager::ChangeLanguage(Language language) {
  // Set first, so that texts and listeners already find the new language when they look something
  // up.
  chosen = language;
  World::Root().Each<TextLanguage>([](TextLanguage& text) { text.SetText(); });
  changed();
}

void TLanguageManager::Use(std::shared_ptr<TextAsset> table) {
  texts = table ? std::make_unique<Table>(std::move(table)) : nullptr;
}

TLanguageManager::Language TLanguageManager::Chosen() {
  if (chosen != Language::None) return chosen;
  const int saved = Game_Optione::LanguageValue;
  // A saved number outside the known languages falls back to Thai; it is cast only once it is
  // known to fit.
  chosen = saved >= int(Language::English) && saved <= int(lastLanguage) ? Language(saved) : Language::Thai;
  return chosen;
}

std::string TLanguageManager::GetText(int id, bool isCapital) {
  if (id < 0) return "";
  const Language language = Chosen();
  // With ids 1, 2 and 5 in the table, 6 gives "ErrorCode 9" and the gap at 3 gives "ErrorCode 10".
  // Having no table at all also gives 9.
  if (!Load() || id > texts->maxId) return "ErrorCode 9";
  auto line = texts->lines.find(id);
  if (line == texts->lines.end()) return "ErrorCode 10";
  std::string_view text = line->second[size_t(language)];
  if (text.empty()) text = line->second[size_t(Language::English)];
  std::string shown = GroupDigits(WithLineBreaks(text));
  return isCapital ? UpperCase(shown) : shown;
}

std::string TLanguageManager::Translate(std::string text, int id) {
  const auto line = Load() ? texts->lines.find(id) : texts->lines.end();
  if (line == texts->lines.end()) return text;
  const std::string_view translation = line->second[size_t(Chosen())];
  // Finds which language the text is in by trying the line's wording in each. With "Win" in
  // English and "Panalo" in Filipino, "Win 3" becomes "Panalo 3" when Filipino is chosen. Empty
  // cells are passed over because they would match at the start of any text. Only the first match
  // is replaced.
  for (size_t other = size_t(Language::English); other < columns; ++other) {
    const std::string_view original = line->second[other];
    if (const size_t at = original == translation || original.empty() ? text.npos : text.find(original);
        at != text.npos)
      return text.replace(at, original.size(), translation);
  }
  return text;
}
