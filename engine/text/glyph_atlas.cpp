#include "engine/text/glyph_atlas.hpp"

#include <unordered_map>

#include "engine/core/start_up.hpp"
#include "engine/text/font_file.hpp"
#include FT_GLYPH_H
#include FT_STROKER_H

namespace {
struct Key {
  uint64_t Font, Rest;
  friend bool operator==(const Key&, const Key&) = default;
};
struct KeyHash {
  size_t operator()(const Key& key) const { return (key.Font * 0x9E3779B97F4A7C15u ^ key.Rest) * 0xD6E8FEB86659FD93u; }
};

// A row of pictures on a page. It is as high as its first picture, and the others are at most a quarter lower.
struct Shelf {
  Ptr<Texture> Page;
  int Y, Height, Used;
};

struct Bitmap {
  int Width = 0, Height = 0, Left = 0, Top = 0;  // Left, Top: the upper left corner, relative to the pen; y goes up
  std::vector<uint8_t> Pixels;                   // the top row first
};

using Outline = std::unique_ptr<FT_GlyphRec_, decltype([](FT_Glyph glyph) { FT_Done_Glyph(glyph); })>;

struct State {
  std::unordered_map<Key, GlyphImage, KeyHash> Known;
  // Cached, since a glyph may be drawn again at another quarter of a pixel, or as a shadow.
  std::unordered_map<Key, Outline, KeyHash> Outlines;
  std::vector<Shelf> Shelves;
  Ptr<Texture> Page;                            // the page that was added last
  int Pages = 0, Taken = GlyphAtlas::PageSize;  // Taken: how many pixel rows of this page are in use
};
State& All() {
  static auto& all = *new State;
  return all;
}
constexpr int SolidSize = 4;
// The space between pictures: slanted letters sample the texture a little more than a pixel beyond their edges.
constexpr int Gap = 2;

void AddPage() {
  auto page = Texture::Create(GlyphAtlas::PageSize, GlyphAtlas::PageSize, PixelFormat::R8);
  page->Mips = false;
  for (int y = 0; y < SolidSize; ++y) std::fill_n(&page->Pixels()[size_t(y * GlyphAtlas::PageSize)], SolidSize, 255);
  page->Changed();
  if (All().Pages == GlyphAtlas::MostPages) All() = {};
  ++All().Pages;
  All().Page = page;
  All().Taken = SolidSize + Gap;
}

Shelf& Room(int width, int height) {
  Shelf* best = nullptr;
  for (Shelf& shelf : All().Shelves)
    if (height <= shelf.Height && height * 4 >= shelf.Height * 3 && shelf.Used + width <= GlyphAtlas::PageSize)
      if (!best || shelf.Height < best->Height) best = &shelf;
  if (best) return *best;
  if (All().Taken + height > GlyphAtlas::PageSize) AddPage();
  All().Shelves.push_back({All().Page, All().Taken, height, 0});
  All().Taken += height + Gap;
  return All().Shelves.back();
}

void Grow(FT_Glyph& glyph, float pixels) {
  static FT_Stroker stroker = nullptr;  // reused, since it keeps its allocated memory
  if (!stroker && FT_Stroker_New(glyph->library, &stroker) != 0) return;
  FT_Stroker_Set(stroker, FT_Fixed(std::lround(pixels * 64)), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
}

Outline Load(const GlyphWish& wish) {
  const FT_Face face = wish.From->Face;
  FT_Glyph glyph = nullptr;
  if (FT_Set_Char_Size(face, 0, FT_F26Dot6(std::lround(wish.Pixels * 64)), 0, 0) != 0 ||
      FT_Load_Glyph(face, wish.Glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0 ||
      FT_Get_Glyph(face->glyph, &glyph) != 0)
    return nullptr;
  if (wish.Grown > 0) Grow(glyph, wish.Grown);
  return Outline(glyph);
}

Bitmap Draw(const FT_Glyph outline, uint8_t quarter) {
  Bitmap drawn;
  FT_Glyph glyph = outline;
  FT_Vector shift{quarter * 16, 0};
  if (!outline || FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, false) != 0) return drawn;
  const Outline owned(glyph);
  const auto* picture = reinterpret_cast<FT_BitmapGlyph>(glyph);
  drawn.Width = int(picture->bitmap.width);
  drawn.Height = int(picture->bitmap.rows);
  drawn.Left = picture->left;
  drawn.Top = picture->top;
  for (int y = 0; y < drawn.Height; ++y) {
    const uint8_t* row = picture->bitmap.buffer + ptrdiff_t(y) * picture->bitmap.pitch;
    drawn.Pixels.insert(drawn.Pixels.end(), row, row + drawn.Width);
  }
  return drawn;
}

// Blurs a picture for a shadow. Two box blurs look soft enough.
void Soften(Bitmap& picture, float softness) {
  const int radius = std::max(1, int(std::lround(softness / 2))), margin = radius * 2;
  Bitmap wide{picture.Width + 2 * margin, picture.Height + 2 * margin, picture.Left - margin, picture.Top + margin, {}};
  wide.Pixels.resize(size_t(wide.Width * wide.Height));
  for (int y = 0; y < picture.Height; ++y)
    std::copy_n(&picture.Pixels[size_t(y * picture.Width)], picture.Width,
                &wide.Pixels[size_t((y + margin) * wide.Width + margin)]);
  auto blur = [&](int lines, int length, int stepLine, int step) {
    std::vector<int> sums(size_t(length) + 1);
    for (int line = 0; line < lines; ++line) {
      uint8_t* first = &wide.Pixels[size_t(line * stepLine)];
      for (int i = 0; i < length; ++i) sums[size_t(i) + 1] = sums[size_t(i)] + first[i * step];
      for (int i = 0; i < length; ++i) {
        const int from = std::max(i - radius, 0), to = std::min(i + radius + 1, length);
        first[i * step] = uint8_t((sums[size_t(to)] - sums[size_t(from)]) / (2 * radius + 1));
      }
    }
  };
  for (int pass = 0; pass < 2; ++pass) {
    blur(wide.Height, wide.Width, wide.Width, 1);
    blur(wide.Width, wide.Height, 1, wide.Width);
  }
  picture = std::move(wide);
}

GlyphImage PutInAtlas(const Bitmap& picture) {
  if (picture.Width <= 0 || picture.Height <= 0 || picture.Width > GlyphAtlas::PageSize ||
      picture.Height > GlyphAtlas::PageSize - SolidSize - Gap)
    return {};
  Shelf& shelf = Room(picture.Width + Gap, picture.Height);
  const int x = std::exchange(shelf.Used, shelf.Used + picture.Width + Gap);
  Texture& page = *shelf.Page;
  for (int y = 0; y < picture.Height; ++y)  // textures have the bottom row first
    std::copy_n(&picture.Pixels[size_t((picture.Height - 1 - y) * picture.Width)], picture.Width,
                &page.Pixels()[size_t((shelf.Y + y) * GlyphAtlas::PageSize + x)]);
  page.Changed();
  const Vec2 corner{float(x), float(shelf.Y)}, size{float(picture.Width), float(picture.Height)};
  return {shelf.Page,
          {corner / float(GlyphAtlas::PageSize), (corner + size) / float(GlyphAtlas::PageSize)},
          {float(picture.Left), float(picture.Top - picture.Height)},
          size};
}
}  // namespace

GlyphImage GlyphAtlas::Find(const GlyphWish& wish) {
  auto steps = [](float pixels, int most) { return uint64_t(std::clamp(int(std::lround(pixels * 4)), 0, most)); };
  const Key key{wish.From->Id, uint64_t(wish.Glyph) << 42 | uint64_t(std::lround(wish.Pixels * 64)) << 22 |
                                   steps(wish.Grown, 511) << 13 | steps(wish.Softness, 511) << 4 | wish.Quarter};
  auto found = All().Known.find(key);
  if (found != All().Known.end()) return found->second;
  constexpr size_t MostOutlines = 1000;
  auto& outlines = All().Outlines;
  if (outlines.size() >= MostOutlines) outlines.clear();
  // An outline depends neither on the softness nor on the quarter, so its key leaves them out.
  auto [outline, isNew] = outlines.try_emplace({key.Font, key.Rest >> 13});
  if (isNew) outline->second = Load(wish);
  Bitmap picture = Draw(outline->second.get(), wish.Quarter);
  if (wish.Softness > 0 && !picture.Pixels.empty()) Soften(picture, wish.Softness);
  const GlyphImage image = PutInAtlas(picture);
  All().Known.emplace(key, image);
  return image;
}

START_UP(BeforeFirstScene, [] { GlyphAtlas::Solid(); });  // the first page is there before the first frame

GlyphImage GlyphAtlas::Solid() {
  if (!All().Page) AddPage();
  constexpr float begin = 1.f / PageSize, end = float(SolidSize - 1) / PageSize;
  return {All().Page, {{begin, begin}, {end, end}}, {}, {1, 1}};
}
