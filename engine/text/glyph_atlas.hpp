// Pictures of glyphs, drawn when they are first needed and kept on a few textures.
#pragma once
#include <cstdint>

#include "engine/math/bounds.hpp"
#include "engine/render/texture.hpp"

struct FontFile;

struct GlyphImage {
  Ptr<Texture> Page;  // null for a glyph that shows nothing, like a space
  Rect Uv;
  Vec2 Offset, Size;  // in pixels; Offset: from the pen on the baseline to the lower left corner
};

struct GlyphWish {
  const FontFile* From = nullptr;
  uint32_t Glyph = 0;
  float Pixels = 0;     // the size of the text
  uint8_t Quarter = 0;  // shifts the glyph to the right by this many quarters of a pixel
  float Grown = 0;      // for outlines: widens the glyph by this many pixels on all sides
  float Softness = 0;   // for shadows: blurs the edge by this many pixels to either side
};

class GlyphAtlas {
 public:
  static GlyphImage Find(const GlyphWish& wish);
  static GlyphImage Solid();  // a white area, for plain rectangles

  // When more than MostPages are needed, the atlas is cleared. Texts on the screen keep their old pages alive.
  static constexpr int PageSize = 1024, MostPages = 16;
};
