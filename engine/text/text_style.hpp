// How a text looks: one for titles, one for what is read, one for numbers in a hurry.
#pragma once
#include "engine/text/font.hpp"
#include "engine/ui/theme/shape_style.hpp"

struct TextStyle {
  Ptr<::Font> Font;
  float Size = 28;    // in units
  ::Paint Paint;      // times the label's own tint; two colours run from the top of the letters to their foot
  float Spacing = 0;  // between characters, as a share of the size
  float LineHeight = 1;
  float Outline = 0;  // its width in units
  ::Paint OutlinePaint;
  Vec2 ShadowOffset;
  float ShadowSoftness = 0;
  ::Paint ShadowPaint;  // none: no shadow

  void Describe(Fields& f);
};
