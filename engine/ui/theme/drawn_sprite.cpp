/*
 * Turns the text of a vector path into a picture of one channel and packs it into a texture shared
 * with other such sprites. Prepare draws the path, weakens it by the coverage of the cuts and
 * leaves the result in a member. OnLoaded moves that into the next free cell of the current sheet,
 * so it has to come after Prepare.
 */
#include "engine/ui/theme/drawn_sprite.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/theme/vector_path.hpp"

REGISTER_TYPE(DrawnSprite);

namespace {
// Sprites share textures, so that a page of icons is drawn in one call.
struct Sheet {
  static constexpr int Size = 1024;
  Ptr<Texture> Picture;
  int Used = 0;
};

Rect PutInAtlas(const std::vector<uint8_t>& pixels, int size, Ptr<Texture>& picture) {
  static auto& sheet = *new Sheet;
  constexpr int Gap = 4;  // so that mipmaps don't mix neighbours
  // With 96 pixels and the gap, a cell takes 100, which gives 10 in a row and 100 in a sheet.
  // Cells are found by counting, so all sprites of a sheet must have the same size.
  const int perRow = Sheet::Size / (size + Gap);
  if (!sheet.Picture || sheet.Used == perRow * perRow)
    sheet = {Texture::Create(Sheet::Size, Sheet::Size, PixelFormat::R8)};
  const int x = sheet.Used % perRow * (size + Gap), y = sheet.Used / perRow * (size + Gap);
  ++sheet.Used;
  // Rows are copied in reverse order: the last one drawn becomes the first of the cell.
  for (int row = 0; row < size; ++row)
    std::copy_n(&pixels[size_t((size - 1 - row) * size)], size,
                &sheet.Picture->Pixels()[size_t((y + row) * Sheet::Size + x)]);
  sheet.Picture->Changed();
  picture = sheet.Picture;
  return {{float(x), float(y)}, {float(x + size), float(y + size)}};
}
}  // namespace

void DrawnSprite::Describe(Fields& f) {
  Sprite::Describe(f);
  f("path", Path);
  f("line", Line);
  f("cuts", Cuts);
  f("cutWidth", CutWidth);
}

void DrawnSprite::Prepare() {
  _pixels = VectorPath(Path).Draw(24, Size, Line);
  if (Cuts.empty()) return;
  const auto cut = VectorPath(Cuts).Draw(24, Size, CutWidth);
  for (size_t i = 0; i < _pixels.size(); ++i) _pixels[i] = uint8_t(_pixels[i] * (255 - cut[i]) / 255);
}

void DrawnSprite::OnLoaded() { Area = PutInAtlas(std::exchange(_pixels, {}), Size, Picture); }
