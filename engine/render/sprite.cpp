/*
 * Turns a sprite's area into texture coordinates and a size in metres. Both start from Pixels(),
 * so an empty Area means the whole picture in each.
 */
#include "engine/render/sprite.hpp"

#include "engine/assets/assets.hpp"

REGISTER_TYPE(Sprite);

Rect Sprite::Pixels() const {
  if (Area != Rect()) return Area;
  return Picture ? Rect{{}, {float(Picture->Width()), float(Picture->Height())}} : Rect();
}

Rect Sprite::Uv() const {
  if (!Picture || Picture->Width() == 0) return {{0, 0}, {1, 1}};
  // In a picture of 256 x 64, an area from (64, 0) to (128, 32) gives (0.25, 0) to (0.5, 0.5).
  Rect pixels = Pixels();
  Vec2 whole{float(Picture->Width()), float(Picture->Height())};
  return {pixels.Min / whole, pixels.Max / whole};
}

// The lower limit keeps a PixelsPerUnit of 0 from dividing by zero.
Vec2 Sprite::Size() const { return Pixels().Size() / std::max(PixelsPerUnit, 1e-3f); }

void Sprite::Describe(Fields& f) {
  f("texture", Picture);
  f("from", Area.Min);
  f("to", Area.Max);
  f("pivot", Pivot);
  f("border", Border);
  f("pixelsPerUnit", PixelsPerUnit);
}

Ptr<Sprite> Sprite::StandIn(std::string_view key) {
  auto sprite = Assets::Create<Sprite>(std::string(key));
  sprite->Picture = Texture::StandIn(key);
  return sprite;
}
