// How a text looks. The theme has a style for titles, one for plain text, one for numbers and some more.
#pragma once
#include "engine/text/font.hpp"
#include "engine/ui/theme/shape_style.hpp"

struct TextStyle {
  Ptr<::Font> Font;
  float Size = 28;    // in units
  ::Paint Paint;      // multiplied by the label's tint; may be a gradient from the top to the bottom of the letters
  float Spacing = 0;  // extra space between characters, as a share of the font size
  float LineHeight = 1;
  float Outline = 0;  // its width in units
  ::Paint OutlinePaint;
  Vec2 ShadowOffset;
  float ShadowSoftness = 0;
  ::Paint ShadowPaint;  // empty: no shadow

  void Describe(Fields& f);
};
