#include "messages/clan_names.h"

#include <algorithm>
#include <cctype>
#include <string_view>

#include "messages/utf8.h"

namespace {

// Swear words in several languages, and names reserved for the game's staff. The first match in this order is reported.
constexpr std::string_view refusedWords[] = {
    "SHIT",      "DAM",           "DADDIE",  "ERAT",       "FACK",       "FUG",       "FUICK",      "GADOR",
    "GADOOR",    "HIE",           "IHUI",    "IHEY",       "ILOW",       "IHERE",     "ISAD",       "KUY",
    "KVY",       "KUAY",          "KADOLL",  "KVVY",       "PENNIS",     "RAYUM",     "RAYAM",      "SEX",
    "SUD",       "STUPED",        "SUCKA",   "SUCKER",     "YEDMEA",     "YET",       "ASSHOLE",    "ASSHOLD",
    "BITCH",     "BAKA",          "BUDSOB",  "BUDSOP",     "BULLSHIT",   "CUNT",      "COCK",       "CUM",
    "DADUDIE",   "DAMIT",         "DAMN",    "DICK",       "DILDO",      "DORR",      "EDOG",       "EHIA",
    "EHOY",      "ENADAN",        "ESUD",    "EWAIN",      "EWANE",      "EWEN",      "EDOOG",      "FOCK",
    "FOK",       "FUCK",          "FVCK",    "FU",         "FYOU",       "FATHERDIE", "FUK",        "FUYUCK",
    "FUCKYOU",   "FUGLY",         "GODDAMN", "HEA",        "HEE",        "HIA",       "HEADCOCK",   "HEEBAN",
    "HEEHAK",    "HOLYSHIT",      "HOOKER",  "IAON",       "IHEAR",      "IHEER",     "IHIE",       "IHOK",
    "IKAJOK",    "INAHEE",        "INAR",    "INE",        "INOO",       "ISUD",      "JAEW",       "JANRAI",
    "JANGRAI",   "JEDDO",         "JERK",    "JUN",        "KVAY",       "KUAI",      "KWAY",       "KWY",
    "KYU",       "LAYAM",         "MAEYED",  "MAEYET",     "MAMUNGTAY",  "MANG",      "MASTERBATE", "MEAMUNG",
    "MOTHERDIE", "NAHEE",         "NAHERE",  "NAHREE",     "NAAHEE",     "PENIS",     "PISSOFF",    "PORDEAD",
    "DIE",       "MUNG",          "TAI",     "PORUDIE",    "BORUNG",     "PORTAY",    "PUSSY",      "QUAI",
    "SUCK",      "SAAD",          "SADD",    "SADNAROK",   "SHID",       "SLUT",      "SONTEEN",    "TEEN",
    "SUX",       "VAGINA",        "VIAN",    "VIGINA",     "VULVA",      "WAIN",      "YED",        "YAD",
    "YEAKE",     "YETHEAR",       "YETMAE",  "YETMAI",     "YETMANG",    "YETMEA",    "YETTAMON",   "GM",
    "ADMIN",     "ADMINISTRATOR", "MASTER",  "WEBMASTER",  "WEB",        "XQ",        "MARKETING",  "NETWORK",
    "SUPPORT",   "KING",          "QUEEN",   "GAMEMASTER", "SUPERVISOR", "WEBADMIN",  "TARVIC"};

struct Letter {
  std::string_view bytes;
  uint32_t code;
};
Letter FirstLetter(std::string_view text) {  // requires valid UTF-8
  const auto first = uint8_t(text[0]);
  const size_t length = first < 0x80 ? 1 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : 4;
  uint32_t code = length == 1 ? first : first & (0xff >> (length + 1));
  for (size_t i = 1; i < length; ++i) code = code << 6 | (uint8_t(text[i]) & 0x3f);
  return {text.substr(0, length), code};
}
bool IsKorean(const Letter& letter) { return letter.code >= 0xac00 && letter.code <= 0xd7a3; }
bool IsLatin(const Letter& letter) {
  return letter.code < 0x80 && (std::isalnum(int(letter.code)) || letter.code == ' ');
}

}  // namespace

ClanNameError CheckClanName(const std::string& given) {
  constexpr size_t minLength = 2, maxLength = 12;
  const std::string name = ValidUtf8(given);
  if (name.find_first_not_of(' ') == name.npos) return {ClanNameError::Empty, ""};
  std::string badLetter;
  size_t length = 0;
  bool korean = false;
  for (std::string_view rest = name; !rest.empty();) {
    const Letter letter = FirstLetter(rest);
    rest.remove_prefix(letter.bytes.size());
    length += letter.code > 0xffff ? 2 : 1;
    korean = korean || IsKorean(letter);
    if (badLetter.empty() && !IsLatin(letter) && !IsKorean(letter)) badLetter = letter.bytes;
  }
  if (length > maxLength) return {ClanNameError::TooLong, ""};
  if (length < minLength) return {ClanNameError::TooShort, ""};
  if (!badLetter.empty()) return {ClanNameError::Letter, badLetter};
  if (korean) return {ClanNameError::Korean, ""};
  std::string capitals = name;
  for (char& letter : capitals) letter = char(std::toupper(uint8_t(letter)));
  for (std::string_view word : refusedWords)
    if (capitals.find(word) != capitals.npos) return {ClanNameError::Word, std::string(word)};
  return {};
}
