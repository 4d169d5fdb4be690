#pragma once
#include "game/common/data/singleton.h"

// All texts shown to the player, by id, in the selected language.
struct TLanguageManager {
  ENUM_IN(Language, int, None, English, Thai, Filipino)

  static void Init();  // loads the table "CSV/Language" once and takes the language from the settings
  // Columns, after a header line: id, English, Thai, Filipino. Null: the built-in table is loaded when it is next
  // needed.
  static void Use(std::shared_ptr<TextAsset> table);
  static std::string GetText(int id, bool isCapital = false);
  static void ChangeLanguage(Language language);           // also updates the labels of all screens
  static inline Event<> changed;                           // for code that composes texts itself
  static std::string Translate(std::string text, int id);  // translates text `id` where it occurs in `text`
  static Language Chosen();
};
inline std::string GetText(int id, bool isCapital = false) { return TLanguageManager::GetText(id, isCapital); }

// Either the id of a text or a literal.
struct Text {
  std::string value;
  Text(int id) : value(GetText(id)) {}
  Text(std::string text) : value(std::move(text)) {}
  Text(const char* text) : value(text) {}
  bool tags = false;  // interprets <color=...> tags; pass players' texts through EscapeTags first
  static Text Tagged(std::string text) {
    Text tagged(std::move(text));
    tagged.tags = true;
    return tagged;
  }
};
