/*
 * Checks how marked text becomes characters with looks, then clusters and glyphs, then lines, and
 * in which order a line is seen. The fixture shapes a text into Text, and its helpers turn
 * clusters and lines back into strings, so the tests compare readable text instead of glyph
 * numbers. The helpers read the result of the latest Shape, which must come first.
 */
#include "engine/text/shaped_text.hpp"

#include <gtest/gtest.h>

#include "engine/text/font.hpp"

namespace {
Ptr<Font> Latin() {
  // Loaded once for all tests and deliberately never deleted, so no destructor runs at exit, when
  // other statics may be gone.
  static auto& font = *new Ptr<Font>([] {
    auto made = Font::Open("content/fonts/Lato-Regular.ttf");
    made->Bold = Font::Open("content/fonts/Lato-Bold.ttf");
    for (const char* file : {"NotoSansArabic-Regular.ttf", "NotoSansSC-Common.otf"})
      made->Fallbacks.push_back(Font::Open(std::string("content/fonts/") + file));
    return made;
  }());
  return font;
}

struct ShapedTextTest : testing::Test {
  ShapedText Text;
  void Shape(std::string_view text, bool rightToLeft = false) {
    Text.Shape(text, {.Main = *Latin(), .Language = "en", .RightToLeft = rightToLeft});
  }
  float Width() const {
    float width = 0;
    for (auto& cluster : Text.Clusters) width += cluster.Advance;
    return width;
  }
  // Clusters know where their characters begin, so a line's text runs from its first cluster to
  // the first of the next line, or to the end of the source after the last cluster.
  std::vector<std::string> Lines(float width) {  // in reading order
    std::vector<TextLine> lines;
    Text.BreakLines(width, lines);
    std::vector<std::string> all;
    for (auto& line : lines) {
      auto begin = Text.Clusters[line.First].FirstCharacter;
      auto end =
          line.End < Text.Clusters.size() ? Text.Clusters[line.End].FirstCharacter : Text.Source.Characters.size();
      MarkedText part;
      part.Characters = Text.Source.Characters.substr(begin, end - begin);
      all.push_back(part.Plain());
    }
    return all;
  }
  // Takes the first character of each cluster, as it stands in the source: brackets aren't
  // mirrored here. The text must give at least one line.
  std::u32string Shown() {  // the characters of the first line from left to right
    std::vector<TextLine> lines;
    Text.BreakLines(Infinity, lines);
    std::vector<uint32_t> order;
    Text.OrderLine(lines[0], order);
    std::u32string shown;
    for (uint32_t cluster : order) shown += Text.Source.Characters[Text.Clusters[cluster].FirstCharacter];
    return shown;
  }
};

TEST(MarkedTextTest, TagsSayWhatIsSpecialAndAreNotShown) {
  // What is no known, complete tag stays as text, such as "</s" or "<color=nothing>". Closing one
  // tag leaves the others open: after "<b><size=120%>a</b>" the size still holds. A sprite is a
  // character with a look of its own, though Plain leaves it out.
  struct Case {
    const char *Source, *Plain;
    CharacterLook Last;  // of the last character
  } cases[] = {
      {"<color=red>3</color> / 5", "3 / 5", {}},
      {"x<color=red>3", "x3", {.Tint = Color32(255, 0, 0)}},
      {"<color=#b5fffa>a<alpha=#88>b", "ab", {.Tint = Color32(0xb5, 0xff, 0xfa), .Alpha = 0x88}},
      {"<color=#FF000080>a", "a", {.Tint = Color32(255, 0, 0, 0x80), .Alpha = 0x80}},
      {"<b><size=120%><color=green>2.1</color></size></b>.7", "2.1.7", {}},
      {"<b><size=120%>a</b>b", "ab", {.Size = 1.2f}},
      {"<s color=#AA0000>gone</s", "gone</s", {.Struck = true, .StrikeTint = Color32(0xAA, 0, 0)}},
      {"<mark=#ffff00aa>hit", "hit", {.Mark = Color32(255, 255, 0, 0xaa)}},
      {"a <link=\"id\"><u>name", "a name", {.Underlined = true, .Link = 0}},
      {"1 < 2 <unknown> <color=nothing>", "1 < 2 <unknown> <color=nothing>", {}},
      {"2<sprite name=\"axe\">", "2", {.Sprite = 0}},
  };
  for (auto& [source, plain, last] : cases) {
    MarkedText text;
    text.Read(source, true);
    EXPECT_EQ(text.Plain(), plain);
    EXPECT_TRUE(text.Look(text.Characters.size() - 1) == last) << source;
    // With tags off, the same source comes back untouched.
    text.Read(source, false);
    EXPECT_EQ(text.Plain(), source);
  }
}

TEST_F(ShapedTextTest, LinesBreakWhereTheLanguageAllows) {
  Shape("The quick brown fox");
  const float width = Width();
  EXPECT_EQ(Lines(width), std::vector<std::string>{"The quick brown fox"});
  // The space stays with the line that it ends, as does a line break below, so an empty line is
  // "\n".
  EXPECT_EQ(Lines(width * 0.6f), (std::vector<std::string>{"The quick ", "brown fox"}));
  Shape("one\n\ntwo");
  EXPECT_EQ(Lines(Infinity), (std::vector<std::string>{"one\n", "\n", "two"}));
  Shape("unbreakable");
  EXPECT_GT(Lines(Width() / 2).size(), 1u) << "what is too long is cut";
  Shape("勇士必须找到神殿，然后返回。");
  // Widths are in units of the font's size, and each of these characters is 1 wide, so 7 of the 14
  // fit into 7.5.
  auto lines = Lines(7.5f);
  EXPECT_EQ(lines, (std::vector<std::string>{"勇士必须找到神", "殿，然后返回。"}));
  // Eight characters would fit, but the ninth is the comma, so the one before it must move down
  // too. In UTF-8 this comma takes 3 bytes.
  EXPECT_NE(Lines(8.5f)[1].substr(0, 3), "，") << "no line begins with a comma";
}

TEST_F(ShapedTextTest, NumbersKeepTheirSignsBehindArabicLetters) {
  struct Case {
    const char* Read;
    const char32_t* Seen;  // from left to right, so the letters of "قوة" are in reverse order
  } cases[] = {{"قوة: +3", U"+3 :ةوق"},         {"قوة: -20%", U"-20% :ةوق"},
               {"قوة 7 / 10", U"7 / 10 ةوق"},   {"قوة 1,100.5", U"1,100.5 ةوق"},
               {"قوة ×2 (+1)", U")+1( ×2 ةوق"}, {"قوة-5", U"5-ةوق"},
               {"قوة 5. قوة", U"ةوق .5 ةوق"},   {"3, 4", U"4 ,3"}};
  for (auto& [read, seen] : cases) {
    Shape(read, true);
    EXPECT_EQ(Shown(), seen) << read;
  }
}

TEST_F(ShapedTextTest, ArabicRunsFromRightToLeftAndItsLettersJoin) {
  Shape("السيف 45 سهم", true);
  EXPECT_EQ(Shown(), U"مهس 45 فيسلا");
  // Letters that don't join have other shapes and widths, so an equal width shows that the colour
  // left the joins alone.
  const float joined = Width();
  Shape("<color=red>الس</color>يف 45 سهم", true);
  EXPECT_NEAR(Width(), joined, 1e-4f) << "a colour doesn't part letters";
  Shape("Zeus السيف (45)", false);
  // The brackets look turned round because this stretch runs from right to left and Shown gives
  // the source's characters.
  EXPECT_EQ(Shown(), U"Zeus )45( فيسلا") << "numbers and brackets go with the text before them";
  Shape("abc ", true);
  EXPECT_EQ(Shown(), U" abc") << "spaces at the end hang over where the line ends";
}

TEST_F(ShapedTextTest, SizesAndFontsChangeWithinALine) {
  Shape("ab");
  const float plain = Width();
  Shape("<size=50%>ab</size>");
  EXPECT_NEAR(Width(), plain / 2, 1e-4f);
  Shape("<b>ab</b>");
  EXPECT_GT(Width(), plain);
  Shape("a剑б");  // from two fonts, and no glyph is missing
  // Glyph 0 is what a font gives for a character that it lacks.
  for (auto& glyph : Text.Glyphs) EXPECT_NE(glyph.Id, 0u);
}
}  // namespace
