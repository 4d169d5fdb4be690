#pragma once
#include "game/ground/data/singleton.h"

// All texts that the player reads, by number, in the chosen language.
struct TLanguageManager {
  ENUM_IN(Language, int, None, English, Thai, Filipino)

  static void Init();  // reads the table "CSV/Language" once, takes the language from the settings
  // A header line, then number, English, Thai, Filipino. None: the built-in one, when it is next needed.
  static void Use(std::shared_ptr<TextAsset> table);
  static std::string GetText(int id, bool isCapital = false);
  static void ChangeLanguage(Language language);          // and fills every label of every screen again
  static inline Event<> changed;                          // for those who join texts themselves
  static std::string InChosen(std::string text, int id);  // where it holds that text in another language
  static Language Chosen();
};
inline std::string GetText(int id, bool isCapital = false) { return TLanguageManager::GetText(id, isCapital); }

// A text of the table or one written out, where either may be said.
struct Text {
  std::string value;
  Text(int id) : value(GetText(id)) {}
  Text(std::string text) : value(std::move(text)) {}
  Text(const char* text) : value(text) {}
  bool tags = false;  // <color=...> in it is one; what players wrote goes in through Harmless
  static Text Tagged(std::string text) {
    Text tagged(std::move(text));
    tagged.tags = true;
    return tagged;
  }
};
