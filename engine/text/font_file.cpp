/*
 * Opens a font file twice, with FreeType for the outlines and with HarfBuzz for shaping and
 * measuring, and holds both until the destructor frees them.
 */
#include "engine/text/font_file.hpp"

#include <hb-ot.h>

static FT_Library Library() {
  // One library serves all fonts. If its creation throws, the next call tries again.
  static FT_Library library = [] {
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made) != 0) throw std::runtime_error("fonts can't be read");
    return made;
  }();
  return library;
}

FontFile::FontFile(const std::string& path) {
  if (FT_New_Face(Library(), path.c_str(), 0, &Face) != 0 || !FT_IS_SCALABLE(Face))
    throw std::runtime_error(path + " is no font that can be used");
  UnitsPerEm = float(Face->units_per_EM);
  hb_blob_t* blob = hb_blob_create_from_file(path.c_str());
  hb_face_t* face = hb_face_create(blob, 0);
  Shaper = hb_font_create(face);
  hb_ot_font_set_funcs(Shaper);
  // The font holds its own reference to the face, and the face to the blob, so only ours are
  // dropped here.
  hb_face_destroy(face);
  hb_blob_destroy(blob);
}

FontFile::~FontFile() {
  hb_font_destroy(Shaper);
  FT_Done_Face(Face);
}

uint32_t FontFile::GlyphOf(char32_t character) const {
  hb_codepoint_t glyph = 0;
  return hb_font_get_nominal_glyph(Shaper, character, &glyph) ? glyph : 0;
}

float FontFile::CapitalHeight() const {
  hb_glyph_extents_t extents;
  const uint32_t glyph = GlyphOf('H');
  // The top edge of the H above the baseline: 1434 of 2048 units give about 0.7, which is also
  // assumed if there is no H.
  return glyph && hb_font_get_glyph_extents(Shaper, glyph, &extents) ? float(extents.y_bearing) / UnitsPerEm : 0.7f;
}
