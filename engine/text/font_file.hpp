// An open font file: its FreeType face and its HarfBuzz font.
#pragma once
#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb.h>

#include <string>

struct FontFile {
  explicit FontFile(const std::string& path);  // throws std::runtime_error if the file isn't a font
  FontFile(const FontFile&) = delete;
  ~FontFile();

  uint32_t GlyphOf(char32_t character) const;  // the glyph's index; 0 if the font lacks the character
  float CapitalHeight() const;                 // as a share of the font size

  FT_Face Face = nullptr;
  hb_font_t* Shaper = nullptr;  // returns lengths in font units, see UnitsPerEm
  float UnitsPerEm = 1000;
  const uint64_t Id = ++_last;  // never used again for another file

 private:
  static inline uint64_t _last = 0;
};
