// Belongs on a moving platform, such as an elevator. It only measures how far the object has moved, for the code that
// carries riders.
#pragma once
#include "engine/math/quaternion.hpp"
#include "engine/scene/component.hpp"

class MovingPlatform : public Component {
 public:
  static constexpr int FrameOrder = -30;  // before PlayerMover, which carries the hero in its OnLateFrame

  Vec3 Delta() const { return _delta; }  // in this frame
  Vec3 DeltaAt(Vec3 point) const;        // of a point that moves and turns with it

  void OnEnabled() override;
  void OnLateFrame() override;

 private:
  Vec3 _delta, _prevPosition;
  Quat _turn, _prevRotation;
};
