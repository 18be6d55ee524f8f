// Characters turned into the glyphs of fonts, once for each text. Everything is a share of the text's size, so that any
// size and any width can be tried without shaping again.
#pragma once
#include <string_view>
#include <vector>

#include "engine/math/vector.hpp"
#include "engine/text/font.hpp"
#include "engine/text/marked_text.hpp"

struct ShapedGlyph {
  const Font* From;
  uint32_t Id;
  Vec2 Offset;  // from where its cluster begins, on the baseline
};

struct TextCluster {  // characters that belong together
  uint32_t FirstCharacter = 0, Characters = 1, FirstGlyph = 0, Glyphs = 0;
  float Advance = 0;
  uint16_t Look = 0;
  uint8_t Level = 0;                                              // odd ones run from right to left
  bool IsSpace = false, MayBreak = false, EndsParagraph = false;  // behind it
};

struct TextLine {
  uint32_t First = 0, End = 0;  // clusters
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
  std::vector<TextCluster> Clusters;  // in the order in which they are read
  std::vector<ShapedGlyph> Glyphs;

  // Lines that are no wider than so many sizes, unless a single character is.
  void BreakLines(float width, std::vector<TextLine>& lines);
  void OrderLine(const TextLine& line, std::vector<uint32_t>& clusters) const;  // from left to right

 private:
  struct Run {  // neighbours that are shaped together; colours don't part them, so that letters stay joined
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
  std::vector<int8_t> _levels;  // of characters
  float _ascent = 1, _descent = 0;
  int8_t _baseLevel = 0;
  bool _breaksKnown = false;
  std::string _language;
};
