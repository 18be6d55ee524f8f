/*
 * Cuts sprites by handing them the mask as property overrides. Apply() looks for a mask above the
 * sprite and checks that it runs, has a picture and covers the sprite's SortingOrder. Then Cut()
 * adds the mask's values to the sprite's own; otherwise those of an earlier cut are taken back.
 */
#include "engine/render/sprite_mask.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(SpriteMask);

namespace {
constexpr Name MaskMap = "_MaskMap";  // this name and those below are also in content/shaders/mask.glsl
}

bool SpriteMask::Cuts(const PropertySet* values) {
  return values && values->Get<Ptr<Texture>>(MaskMap).value_or(nullptr);
}

void SpriteMask::Apply(Renderer& sprite, MaskInteraction interaction) {
  const auto mask = interaction == MaskInteraction::None ? nullptr : sprite.FindAbove<SpriteMask>();
  // Both ends count: a mask with order 3 and a Reach of 2 cuts the orders 3 to 5.
  const bool isCut = mask && mask->Running() && mask->Picture && sprite.SortingOrder >= mask->SortingOrder &&
                     sprite.SortingOrder <= mask->FrontOrder();
  if (isCut) {
    mask->Cut(sprite, interaction);
  } else if (Cuts(sprite.Overrides())) {
    PropertySet values = *sprite.Overrides();
    // Cuts() looks only at this map, so removing it is enough to end the cut; the sprite's other
    // overrides stay.
    values.Remove(MaskMap);
    sprite.Override(values);
  }
}

void SpriteMask::Cut(Renderer& sprite, MaskInteraction interaction) const {
  const Bounds box = LocalBounds();
  const Vec3 size = box.Size();
  // Moves the mask's box to 0 to 1 on both axes. With a box from -1 to 3, x = 1 becomes 1 / 4 + 1
  // / 4 = 0.5.
  const Mat4 toShares = Mat4::Placed({-box.Min.X / size.X, -box.Min.Y / size.Y, 0}, {}, {1 / size.X, 1 / size.Y, 1});
  const Rect uv = Picture->Uv();
  static PropertySet values;  // static to reuse its memory in every frame
  values.Clear();
  if (const PropertySet* own = sprite.Overrides()) values = *own;
  values.Set(MaskMap, Picture->Picture);
  values.Set("_MaskMap_ST", Vec4{uv.Width(), uv.Height(), uv.Min.X, uv.Min.Y});
  values.Set("_ToMask", toShares * Inverse(Tf().ToWorldMatrix()));
  values.Set("_MaskSide", interaction == MaskInteraction::VisibleInsideMask ? 1.f : 0.f);
  sprite.Override(values);
}

Bounds SpriteMask::LocalBounds() const {
  if (!Picture) return {};
  const Vec2 size = Picture->Size(), low = size * Picture->Pivot * -1.f;
  return {{low.X, low.Y, 0}, {low.X + size.X, low.Y + size.Y, 0}};
}

void SpriteMask::Describe(Fields& f) {
  Renderer::Describe(f);
  f("sprite", Picture);
  f("reach", Reach);
}
