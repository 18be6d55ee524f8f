// On whatever moves and can be stood on. It moves nothing itself: it tells riders how far it has gone.
#pragma once
#include "engine/math/quaternion.hpp"
#include "engine/scene/component.hpp"

class MovingPlatform : public Component {
 public:
  static constexpr int FrameOrder = -30;  // it measures after all that may move it, and before riders ask

  Vec3 Delta() const { return _delta; }  // in this frame
  Vec3 DeltaAt(Vec3 point) const;        // of a point that goes and turns with it

  void OnEnabled() override;
  void OnLateFrame() override;

 private:
  Vec3 _delta, _prevPosition;
  Quat _turn, _prevRotation;
};
