// A font's file, as the libraries read it.
#pragma once
#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb.h>

#include <string>

struct FontFile {
  explicit FontFile(const std::string& path);  // throws std::runtime_error for what is no font
  FontFile(const FontFile&) = delete;
  ~FontFile();

  uint32_t GlyphOf(char32_t character) const;  // 0 if it has none
  float CapitalHeight() const;                 // as a share of the size

  FT_Face Face = nullptr;
  hb_font_t* Shaper = nullptr;  // tells everything in units of the file
  float UnitsPerEm = 1000;
  const uint64_t Id = ++_last;  // never used again for another file

 private:
  static inline uint64_t _last = 0;
};
