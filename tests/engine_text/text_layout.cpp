/*
 * Sets a text in a real font, fits it to a box and compares the resulting lines, glyphs, caret
 * positions and drawing order with expected ones. The fixture loads the font and turns the
 * layout's glyph ranges back into strings, so that cases can be written as readable lines. Byte
 * offsets into the UTF-8 text connect glyphs with characters, so non-Latin cases depend on offsets
 * that fall on character boundaries.
 */
#include "engine/text/text_layout.h"

#include <gtest/gtest.h>

#include "engine/core/text.h"

using namespace engine;

struct Layout : testing::Test {
  Asset<Font> font;
  TextLayout text;
  void SetUp() override {
    Content::Open(CONTENT_FOLDER);
    font = AssetCache::Load<Font>("font/oswald-bold");
    ASSERT_TRUE(font);
  }
  std::vector<std::string> Lines() const {
    std::vector<std::string> out;
    for (auto& l : text.Lines()) {
      const size_t end = l.first + l.count;
      // A line ends where the next line's first glyph begins; the last one ends with the text.
      // Glyph counts can't be used as byte counts, since a Thai letter takes three bytes.
      const size_t to = end < text.Glyphs().size() ? text.Glyphs()[end].byte : text.Plain().size();
      out.push_back(l.count ? text.Plain().substr(text.Glyphs()[l.first].byte, to - text.Glyphs()[l.first].byte) : "");
      while (!out.back().empty() && out.back().back() == ' ') out.back().pop_back();
      if (l.cut) out.back() += "…";
    }
    return out;
  }
};

TEST_F(Layout, BreaksBetweenWords) {
  struct Case {
    const char* text;
    glm::vec2 box;
    std::vector<std::string> lines;
  };
  // A width of 0 means no limit. At 120 by 40 there is room for one line only, so "three" is
  // dropped and the line is marked as cut.
  const Case cases[] = {
      {"", {100, 100}, {""}},
      {"one two three", {0, 0}, {"one two three"}},
      {"one two three", {100, 100}, {"one two", "three"}},
      {"one\n\ntwo\n", {90, 200}, {"one", "", "two", ""}},
      {"one two three", {120, 40}, {"one two…"}},
      {"one\ntwo", {90, 40}, {"one…"}},
      {"Incomprehensibilities", {90, 200}, {"Incomp", "rehensi", "bilities"}},
      {"ผู้เล่นทุกคนต้องยืนยัน", {140, 200}, {"ผู้เล่นทุก", "คนต้อง", "ยืนยัน"}},
  };
  for (auto& c : cases) {
    text.Set(c.text, *font);
    text.Fit(c.box, 30);
    EXPECT_EQ(Lines(), c.lines) << c.text;
    if (c.box.x > 0) EXPECT_LE(text.Size(30).x, c.box.x + .1f) << c.text;
  }
}

TEST_F(Layout, FindsTheLargestSizeThatFits) {
  text.Set("ACCEPT THE MATCH", *font);
  const int size = text.LargestSize({200, 40}, 10, 40);
  EXPECT_TRUE(text.Fits({200, 40}, float(size)));
  // One size larger must fail, otherwise a search that stops too early would pass.
  EXPECT_FALSE(text.Fits({200, 40}, float(size) + 1));
  for (float width = 150; width < 250; ++width) {
    text.Fit({width, 40}, float(text.LargestSize({width, 40}, 10, 40, false)), false, true);
    EXPECT_EQ(Lines(), std::vector<std::string>{"ACCEPT THE MATCH"}) << width;
  }
}

TEST_F(Layout, EachLetterUsesAFontThatHasIt) {
  text.Set("Bob สมชาย 홍길동 7", *font);
  std::vector<const Face*> faces;
  for (auto& g : text.Glyphs()) {
    // Glyph 0 is what a font shows for a character that it lacks.
    EXPECT_NE(g.id, 0u) << "byte " << g.byte;
    if (faces.empty() || faces.back() != g.face) faces.push_back(g.face);
  }
  // The runs are Latin, Thai, Korean and Latin again for the 7, which has to return to the first
  // face.
  ASSERT_EQ(faces.size(), 4u);
  EXPECT_EQ(faces[0], faces[3]);
}

// Whatever a player's name contains, it stays on one line, and unprintable characters aren't drawn as boxes.
TEST_F(Layout, OddNamesStayOnOneLine) {
  // The literals are split because a hex escape takes every hex digit that follows: "\x01b" would
  // be one character. The bytes E2 80 A8 and C2 85 are Unicode line breaks, which must not start a
  // line here.
  const std::pair<std::string, size_t> cases[] = {
      {"a\x01"
       "b\xE2\x80\xA8"
       "c\xC2\x85"
       "d",
       4},
      {"e\u0301\u0301\u0301\u0301\u0301\u0301\u0301", 4},
      {"ก่่่่่่่่่", 4},
  };
  for (auto& [name, glyphs] : cases) {
    text.Set(name, *font);
    EXPECT_LE(text.Glyphs().size(), glyphs) << name;
    text.Fit({500, 40}, 30);
    EXPECT_EQ(text.Lines().size(), 1u) << name;
  }
}

TEST_F(Layout, TheCaretStandsBetweenLetters) {
  text.Set("añb", *font);
  // The ñ takes bytes 1 and 2, so b starts at byte 3 and the text ends at 4. The .01 moves the
  // point just past the letter's edge.
  EXPECT_EQ(text.ByteAt(text.XOf(1) + .01f), 1u);
  EXPECT_EQ(text.ByteAt(text.XOf(3) + .01f), 3u);
  EXPECT_EQ(text.ByteAt(99), 4u);
}

// Players use all scripts, and emoji.
TEST_F(Layout, SupportsAllScripts) {
  for (const char* word : {"مرحبا؟", "שלום", "नमस्ते", "สวัสดี", "ជំរាបសួរ", "ສະບາຍດີ", "မင်္ဂလာပါ", "你好", "こんにちは",
                           "Привет", "Γεια", "😀☕❤", "ᜋᜊᜓᜑᜌ᜔"}) {
    text.Set(word, *font);
    for (auto& g : text.Glyphs()) EXPECT_NE(g.id, 0u) << word;
  }
}

TEST_F(Layout, DrawsArabicAndHebrewFromRightToLeft) {
  const auto drawn = [&](const char* words, float width) {
    text.Set(words, *font);
    text.Fit({width, 0}, 30);
    std::string all;
    for (auto& line : text.Lines()) {
      for (uint32_t i = line.first; i < line.first + line.count; ++i) {
        // Drawn(i) goes from left to right on the screen, while its byte still points into the
        // text in reading order.
        std::string_view rest = std::string_view(words).substr(text.Drawn(i).byte);
        AppendCharacter(all, NextCharacter(rest));
      }
      all += '|';
    }
    return all;
  };
  // Hebrew words are reversed, but the number between them keeps its digits in order.
  EXPECT_EQ(drawn("a אבג דה, 12 b", 0), "a 12 ,הד גבא b|");
  EXPECT_EQ(drawn("אבג דהו", 60), " גבא|והד|") << "the first line is read first";
  EXPECT_EQ(drawn("a\u202ebc", 0), "a\u202ebc|") << "override characters have no effect";
}
