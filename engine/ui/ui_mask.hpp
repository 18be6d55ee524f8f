// Clips the graphics below its object in the tree to its rectangle, except those on a canvas there that sorts itself.
// Pointers don't hit the hidden parts.
#pragma once
#include "engine/math/bounds.hpp"
#include "engine/ui/pointer_event.hpp"

// If its object is rotated, graphics are clipped to the box around its rectangle.
class UiMask : public Component, public IHitFilter {
 public:
  Vec2 Softness() const { return _softness; }  // units over which graphics fade in from the edges, on each axis
  void SetSoftness(Vec2 softness);
  Vec4 Insets() const { return _insets; }  // left, lower, right, upper; below 0 they lie further out
  void SetInsets(Vec4 insets);

  void Place(const Mat4& toCanvas, Rect& place, Vec4& softness) const;
  bool LetsHit(Vec2 screen, const Camera* camera) const override;

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override {
    f("softness", _softness);
    f("insets", _insets);
  }

 private:
  Rect Inside() const;
  Vec2 _softness;
  Vec4 _insets;
};
