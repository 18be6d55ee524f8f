// Bends a bow's limbs and pulls its string back by the parameter "draw" of its own animator. Also renders the string.
#pragma once
#include "engine/render/line_renderer.hpp"

class Animator;

// The limbs lie along z and turn about x; arrows leave along -y. It poses the bow in OnFrame, so that late callbacks
// may bend it further.
class BowRig : public Renderer {
 public:
  static constexpr int FrameOrder = 2;  // after WeaponBow has set "draw"

  BowRig() { AlwaysFindBounds(); }

  void OnCreated() override;
  void OnFrame() override;
  Bounds LocalBounds() const override { return Bounds::Around({}, Vec3::One * 2); }
  void Collect(SceneItems& items) override;
  void Describe(Fields& f) override;

 private:
  Ref<Animator> _animator;
  Ref<Transform> _upperLimb, _lowerLimb, _upperTip, _lowerTip, _nock;
  float _bend = 16, _pull = 0.6f;  // at a full draw, in degrees and metres
  RibbonStyle _string;
  Vec3 _nockAtRest;
};
