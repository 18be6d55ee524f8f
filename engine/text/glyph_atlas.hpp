// Pictures of glyphs, drawn when they are first needed and kept on a few textures.
#pragma once
#include <cstdint>

#include "engine/math/bounds.hpp"
#include "engine/render/texture.hpp"

struct FontFile;

struct GlyphImage {
  Ptr<Texture> Page;  // none for what shows nothing
  Rect Uv;
  Vec2 Offset, Size;  // in pixels: its lower left corner, from the pen on the baseline
};

struct GlyphWish {
  const FontFile* From = nullptr;
  uint32_t Glyph = 0;
  float Pixels = 0;     // the size of the text
  uint8_t Quarter = 0;  // how many quarters of a pixel it stands right of the pen
  float Grown = 0;      // pixels around it: an outline
  float Softness = 0;   // over so many pixels it fades out: a shadow
};

class GlyphAtlas {
 public:
  static GlyphImage Find(const GlyphWish& wish);
  static GlyphImage Solid();  // a place that is all white

  // Once there are more pages, all are forgotten and begun anew. Texts that are shown keep theirs.
  static constexpr int PageSize = 1024, MostPages = 16;
};
