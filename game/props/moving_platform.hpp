// Belongs on anything that moves and can be stood on. It only measures how far the object has moved, for the code that
// carries riders.
#pragma once
#include "engine/math/quaternion.hpp"
#include "engine/scene/component.hpp"

class MovingPlatform : public Component {
 public:
  static constexpr int FrameOrder = -30;  // after everything that may move it, and before the code that carries riders

  Vec3 Delta() const { return _delta; }  // in this frame
  Vec3 DeltaAt(Vec3 point) const;        // of a point that moves and turns with it

  void OnEnabled() override;
  void OnLateFrame() override;

 private:
  Vec3 _delta, _prevPosition;
  Quat _turn, _prevRotation;
};
