/*
 * Draws a sprite as one quad that is built anew on each Collect(). The picture and the mask reach
 * the material through the overrides, while place, tint and flips go into the four vertices.
 * Without a sprite or its texture nothing is collected.
 */
#include "engine/render/sprite_renderer.hpp"

#include "engine/data/types.hpp"
#include "engine/render/scene_items.hpp"

REGISTER_TYPE(SpriteRenderer);

void SpriteRenderer::SetPicture(Ptr<Sprite> picture) {
  _picture = std::move(picture);
  // The box comes from the picture's size and pivot, so a new picture makes the old bounds stale.
  BoundsChanged();
}

Bounds SpriteRenderer::LocalBounds() const {
  if (!_picture) return {};
  // The pivot lies at the object's origin: a size of 2 x 1 with pivot (0.5, 0) spans -1 to 1 and 0
  // to 1.
  Vec2 size = _picture->Size(), low = size * _picture->Pivot * -1.f;
  return {{low.X, low.Y, 0}, {low.X + size.X, low.Y + size.Y, 0}};
}

void SpriteRenderer::Collect(SceneItems& items) {
  if (!_picture || !_picture->Picture) return;
  // Compared first, so that the overrides are copied and set only when the texture has changed.
  if (auto shown = Overrides(); !shown || shown->Get<Ptr<Texture>>("_BaseMap") != _picture->Picture) {
    PropertySet values = shown ? *shown : PropertySet();
    values.Set("_BaseMap", _picture->Picture);
    Override(values);
  }
  // Comes after _BaseMap is set, because a mask copies the present overrides and adds its own to
  // them.
  SpriteMask::Apply(*this, Masking);
  SceneItems::Stream stream(items, *this);
  Bounds box = LocalBounds();
  Rect uv = _picture->Uv();
  // Only the texture coordinates swap, so the picture is mirrored within its box and the box stays
  // put, even with a pivot off centre.
  if (FlipX) std::swap(uv.Min.X, uv.Max.X);
  if (FlipY) std::swap(uv.Min.Y, uv.Max.Y);
  auto corner = [&](float x, float y, float u, float v) {
    return StreamVertex{Tf().ToWorld({x, y, 0}), {u, v}, Tint, {}};
  };
  stream.AddQuad(corner(box.Min.X, box.Min.Y, uv.Min.X, uv.Min.Y), corner(box.Min.X, box.Max.Y, uv.Min.X, uv.Max.Y),
                 corner(box.Max.X, box.Max.Y, uv.Max.X, uv.Max.Y), corner(box.Max.X, box.Min.Y, uv.Max.X, uv.Min.Y));
}

void SpriteRenderer::Describe(Fields& f) {
  Renderer::Describe(f);
  f("sprite", _picture);
  f("tint", Tint);
  f("flipX", FlipX);
  f("flipY", FlipY);
  f("maskInteraction", Masking);
}
