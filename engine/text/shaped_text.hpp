// Turns the characters of a text into glyphs of fonts. All measures are shares of the font size, so that different
// sizes and line widths can be tried without shaping the text again.
#pragma once
#include <string_view>
#include <vector>

#include "engine/math/vector.hpp"
#include "engine/text/font.hpp"
#include "engine/text/marked_text.hpp"

struct ShapedGlyph {
  const Font* From;
  uint32_t Id;
  Vec2 Offset;  // from the left end of its cluster, on the baseline
};

struct TextCluster {  // characters that can't be separated, such as a letter and its accents
  uint32_t FirstCharacter = 0, Characters = 1, FirstGlyph = 0, Glyphs = 0;
  float Advance = 0;
  uint16_t Look = 0;
  uint8_t Level = 0;                                              // bidi level: right to left if odd
  bool IsSpace = false, MayBreak = false, EndsParagraph = false;  // MayBreak: a line may end after it
};

struct TextLine {
  uint32_t First = 0, End = 0;  // indices of its first cluster and of the one after its last
  float Width = 0;              // without the spaces at its end
  float Ascent = 0, Descent = 0;
  bool EndsParagraph = false;
};

class ShapedText {
 public:
  struct Way {
    const Font& Main;
    std::string_view Language;
    float Spacing = 0;
    bool RightToLeft = false, Tags = true;
  };
  void Shape(std::string_view text, const Way& way);

  MarkedText Source;
  std::vector<TextCluster> Clusters;  // in reading order
  std::vector<ShapedGlyph> Glyphs;

  // Breaks the text into lines that are at most `width` wide, as a multiple of the font size. Only a line with a single
  // character can be wider.
  void BreakLines(float width, std::vector<TextLine>& lines);
  void OrderLine(const TextLine& line, std::vector<uint32_t>& clusters) const;  // lists its clusters from left to right

 private:
  struct Run {  // characters that are shaped together, even if their colours differ, so that letters stay joined
    const Font* From;
    float Size;
    int Level, Script;
    friend bool operator==(const Run&, const Run&) = default;
  };
  Run RunOf(size_t character, const Run* before, const Font& main) const;
  void AddWithoutGlyphs(size_t character);  // a sprite, or the end of a paragraph
  void FindDirections(bool rightToLeft);
  void ShapeRun(size_t first, size_t end, const Font& font, int script, const Way& way);
  void FindBreaks();
  std::vector<int8_t> _levels;  // the bidi level of each character
  float _ascent = 1, _descent = 0;
  int8_t _baseLevel = 0;
  bool _breaksKnown = false;
  std::string _language;
};
