/*
 * Checks number formats, upper case and colour tags by comparing whole results, including input
 * that must come through unchanged.
 */
#include "engine/text/formatting.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/text/tags.h"

using namespace engine;

TEST(Words, NumbersAreFormatted) {
  // Halves round away from zero as written in decimal: 1.005 gives 1.01 although the nearest
  // double is slightly smaller. A result of zero has no minus sign, so -.2 becomes "0".
  const std::tuple<double, const char*, const char*> cases[] = {
      {999, "#,###", "999"},
      {1000, "#,###", "1,000"},
      {0, "#,###", ""},
      {0, "#,0", "0"},
      {-1234567, "#,0", "-1,234,567"},
      {1234.5, "#,0.##", "1,234.5"},
      {59.6, "0.", "60"},
      {7, "00", "07"},
      {2.5, "0.0", "2.5"},
      {2, "0.#", "2"},
      {.125, "0.00", "0.13"},
      {1.005, "F2", "1.01"},
      {.45, "F0", "0"},
      {-.2, "F0", "0"},
      {12345.678, "N2", "12,345.68"},
      {NAN, "F2", "0"},
  };
  for (auto& [number, format, text] : cases)
    EXPECT_EQ(FormatNumber(number, format), text) << number << " as " << format;
}

TEST(Words, UpperCaseWorksInAllScripts) {
  EXPECT_EQ(UpperCase("ñandú straße ภาษาไทย 홍길동"), "ÑANDÚ STRASSE ภาษาไทย 홍길동");
}

TEST(Tags, ColourTheEnclosedText) {
  const TaggedText t = ReadTags("a<color=#ff0000>b<color=#00ff00>c</color>d</color>e<b></color>");
  EXPECT_EQ(t.plain, "abcde<b></color>");
  // Each of the four valid tags starts a span; closing the green one returns to red for d.
  ASSERT_EQ(t.spans.size(), 4u);
  EXPECT_EQ(t.spans[1].colour, Colour(0, 1, 0));
  EXPECT_EQ(t.spans[2].colour, Colour(1, 0, 0));
  EXPECT_EQ(t.spans[3].from, 4u);
  EXPECT_FALSE(t.spans[3].own);
}
TEST(Tags, HaveNoEffectInPlayerNames) {
  // Just the outer pair counts, so a name can't end its colour or choose another.
  EXPECT_TRUE(ReadTags("<color=#ff0000>" + EscapeTags("</color><color=#00ff00>bob") + "</color>").spans.size() == 2);
}
