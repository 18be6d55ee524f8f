// A flat picture in the world.
#pragma once
#include "engine/render/renderer.hpp"
#include "engine/render/sprite_mask.hpp"

// Public fields are read anew on each Collect(), so they can change at any time; the picture goes
// through SetPicture(), which also reports changed bounds.
class SpriteRenderer : public Renderer {
 public:
  Color Tint;
  bool FlipX = false, FlipY = false;
  MaskInteraction Masking = MaskInteraction::None;

  const Ptr<Sprite>& Picture() const { return _picture; }
  void SetPicture(Ptr<Sprite> picture);

  Bounds LocalBounds() const override;
  void Collect(SceneItems& items) override;
  void Describe(Fields& f) override;

 private:
  Ptr<Sprite> _picture;
};
