#include <gtest/gtest.h>

#include "game/common/data/language.h"
#include "game/lobby/people/nickname_rules.h"
#include "game/lobby/people/texts.h"

TEST(Nickname, InvalidOnesAreExplained) {
  Content::Open(CONTENT_FOLDER);
  const std::string blank = GetText(Texts::noBlanks), emoji = GetText(Texts::noEmoji),
                    length = GetText(Texts::twoToTwelveLetters), latin = GetText(Texts::onlyLatinLetters);
  const std::pair<const char*, std::string> cases[] = {
      {"ab", ""},           {"Player502", ""}, {"Somchai", ""},
      {"a", length},        {"", length},      {"abcdefghijklm", length},
      {"two words", blank}, {"dot.dot", "."},  {"a b.", "."},
      {"สมชาย", "ส"},       {"ab😀", emoji},    {"라면먹자", latin},
      {"viking", "KING"},   {"Cobweb", "WEB"}, {"xSaLtYaRd", "SALTYARD"},
  };
  for (auto& [nickname, why] : cases) EXPECT_EQ(CheckNickname(nickname), why) << nickname;
}
