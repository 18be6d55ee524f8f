/*
 * Keeps the pixels of a picture in memory and tracks whether they are still needed there. Resize()
 * gives blank pixels to write to, Take() accepts a finished picture. Once Finished() has been
 * called, GiveAway() may drop the pixels, and reading them then throws. Free() also drops the
 * copies and leaves the texture as if nothing had been read yet.
 */
#include "engine/render/texture.hpp"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/assets/assets.hpp"

REGISTER_TYPE(Texture);

static int BytesOf(PixelFormat format) { return format == PixelFormat::R8 ? 1 : 4; }

void Texture::SetSize(int width, int height, PixelFormat format) {
  constexpr int Most = 16384;
  // Checked before any field is written, so a refused size leaves the texture as it was.
  if (width <= 0 || height <= 0 || width > Most || height > Most)
    throw std::invalid_argument(fmt::format("texture {}: no picture is {} x {} pixels", AssetName(), width, height));
  _width = width;
  _height = height;
  _format = format;
}

void Texture::Resize(int width, int height, PixelFormat format) {
  SetSize(width, height, format);
  // New pixels start a new life: GiveAway() keeps them until Finished() is called again, and
  // Pixels() no longer throws.
  _isFinished = _isGivenAway = false;
  _pixels.assign(_isTarget ? 0 : size_t(width) * size_t(height) * size_t(BytesOf(format)), 0);
  Touch();
}

void Texture::Take(int width, int height, std::vector<uint8_t> pixels) {
  SetSize(width, height, PixelFormat::Rgba8);
  _isGivenAway = false;
  _pixels = std::move(pixels);
  Finished();
}

const std::vector<uint8_t>& Texture::Pixels() const {
  if (_isGivenAway) throw std::logic_error(fmt::format("only the graphics card has the pixels of {}", AssetName()));
  return _pixels;
}
// Shares the check of the const version. The cast is allowed since this object itself isn't const.
std::vector<uint8_t>& Texture::Pixels() { return const_cast<std::vector<uint8_t>&>(std::as_const(*this).Pixels()); }

void Texture::Finished() {
  _isFinished = true;
  Touch();
}

void Texture::GiveAway() {
  // Unfinished pixels stay, because code may still change them and need them for the next copy.
  if (!_isFinished) return;
  // Assigning a new vector releases the memory, where clear() would keep its capacity.
  _pixels = std::vector<uint8_t>();
  _isGivenAway = true;
  // Lets Want() read the file once more if the pixels are needed again.
  _isWanted = false;
}

void Texture::Free() {
  _pixels = std::vector<uint8_t>();
  // Unlike after GiveAway(), IsThere() is now false, so LoadContent() will read the file again.
  _isWanted = _isGivenAway = false;
  DropCopies();
}

Color Texture::At(int x, int y) const {
  const std::vector<uint8_t>& pixels = Pixels();
  if (pixels.empty()) return Color::Clear;
  x = std::clamp(x, 0, _width - 1);
  y = std::clamp(y, 0, _height - 1);
  // Rows follow each other without gaps: in an Rgba8 picture 4 pixels wide, (1, 2) starts at byte
  // (2 * 4 + 1) * 4 = 36.
  const uint8_t* pixel = &pixels[(size_t(y) * size_t(_width) + size_t(x)) * size_t(BytesOf(_format))];
  return _format == PixelFormat::R8 ? Color::FromBytes(*pixel, 0, 0)
                                    : Color::FromBytes(pixel[0], pixel[1], pixel[2], pixel[3]);
}

Ptr<Texture> Texture::Create(int width, int height, PixelFormat format) {
  auto texture = Assets::Create<Texture>({});
  texture->Resize(width, height, format);
  return texture;
}

Ptr<Texture> Texture::CreateTarget(int width, int height, PixelFormat format, bool depth) {
  auto texture = Assets::Create<Texture>({});
  // Must be set before Resize(), which would otherwise allocate pixels for the target.
  texture->_isTarget = true;
  texture->_hasDepth = depth;
  texture->Mips = false;
  texture->Resize(width, height, format);
  return texture;
}

Ptr<Texture> Texture::White() {
  // Made on the first call and shared by all later ones. The pointer is never deleted, so it stays
  // valid while other statics are destroyed at exit.
  static auto& white = *new Ptr<Texture>([] {
    auto texture = Create(1, 1);
    texture->Pixels().assign(4, 255);
    return texture;
  }());
  return white;
}

void Texture::Describe(Fields& f) {
  f("file", File);
  f("width", _width);  // known before the file is read
  f("height", _height);
  f("clamp", Clamp);
  f("smooth", Smooth);
  f("mips", Mips);
}

// Returns a pink chequerboard, which shows that a picture is missing, and at which scale the texture is used.
Ptr<Texture> Texture::StandIn(std::string_view key) {
  auto texture = Assets::Create<Texture>(std::string(key));
  constexpr int Size = 32;
  texture->Resize(Size, Size);
  for (int i = 0; i < Size * Size; ++i) {
    // Squares of 8 pixels: pixel 8 is in column 1, row 0, an odd sum and so dark; pixel 264 is in
    // column 1, row 1, and light again.
    bool light = (i % Size / 8 + i / Size / 8) % 2 == 0;
    Color32 color = light ? Color32(0xf0, 0xd8, 0xec) : Color32(0xe8, 0x6f, 0xd0);
    std::memcpy(&texture->Pixels()[size_t(i) * 4], &color, 4);
  }
  return texture;
}
