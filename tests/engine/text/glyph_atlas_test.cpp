/*
 * Puts 180 glyphs into the atlas and then looks at the pixels around them for traces of
 * neighbours. The search begins once they are all placed, so a letter that came later and too
 * close is found as well.
 */
#include "engine/text/glyph_atlas.hpp"

#include <gtest/gtest.h>

#include "engine/text/font.hpp"

TEST(GlyphAtlasTest, TwoPixelsAroundEachLetterAreEmpty) {
  const auto font = Font::Open("content/fonts/Lato-Regular.ttf");
  std::vector<GlyphImage> letters;
  for (float pixels : {20.f, 24.f, 31.f})
    for (uint32_t glyph = 40; glyph < 100; ++glyph)
      letters.push_back(GlyphAtlas::Find({.From = &font->Data(), .Glyph = glyph, .Pixels = pixels}));
  int shown = 0, dirty = 0;
  for (const GlyphImage& letter : letters) {
    // Some glyphs, such as spaces, have nothing to draw and so no page.
    if (!letter.Page) continue;
    ++shown;
    auto pixel = [](float share) { return int(std::lround(share * GlyphAtlas::PageSize)); };
    const int left = pixel(letter.Uv.Min.X), lower = pixel(letter.Uv.Min.Y), right = pixel(letter.Uv.Max.X),
              upper = pixel(letter.Uv.Max.Y);
    for (int y = std::max(lower - 2, 0); y < upper + 2; ++y)
      for (int x = std::max(left - 2, 0); x < right + 2; ++x)
        if (x < left || x >= right || y < lower || y >= upper) dirty += letter.Page->At(x, y).R > 0;
  }
  EXPECT_GT(shown, 100);
  EXPECT_EQ(dirty, 0);
}
