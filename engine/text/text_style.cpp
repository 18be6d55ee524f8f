#include "engine/text/text_style.hpp"

void TextStyle::Describe(Fields& f) {
  f("font", Font);
  f("size", Size);
  f("paint", Paint);
  f("spacing", Spacing);
  f("lineHeight", LineHeight);
  f("outline", Outline);
  f("outlinePaint", OutlinePaint);
  f("shadowOffset", ShadowOffset);
  f("shadowSoftness", ShadowSoftness);
  f("shadowPaint", ShadowPaint);
}
