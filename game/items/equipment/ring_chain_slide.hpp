// Lets the charms that hang on a ring slide along it, each a damped pendulum between two stops.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

// Centre and axis are in the object's space. Angles go about the axis, in degrees, from the point of the ring that is
// lowest while the object is upright.
class RingChainSlide : public Component {
 public:
  Vec3 Axis() const { return Normalized(_ringAxis); }
  Vec3 Bottom() const { return Normalized(ProjectOnPlane(-Vec3::Up, Axis())); }

  void OnCreated() override;
  void OnEnabled() override;
  void OnLateFrame() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  struct Chain {
    Ref<Transform> Root;
    float MinAngle = 0, MaxAngle = 0;
    void Describe(Fields& f);

    Vec3 RestOffset;  // from the centre
    Quat RestRotation;
    float RestAngle = 0;
    float Angle = 0, Speed = 0;
    Vec3 PointVelocity;  // in the world, as of the last frame
  };
  Quat TurnTo(const Chain& chain, float angle) const { return Quat::AngleAxis(angle - chain.RestAngle, Axis()); }
  Vec3 PointOnRing(const Chain& chain, float angle) const;
  void Place(const Chain& chain, float angle) const;
  void Slide(Chain& chain, const Mat4& toWorld, float seconds) const;

  Vec3 _ringCenter, _ringAxis = Vec3::Right;
  std::vector<Chain> _chains;
  float _damping = 6, _swingInfluence = 1, _maxSwingAcceleration = 60;

  Mat4 _previousMatrix;
  int _trackedFrames = 0;  // one is needed to know the velocity, two for the acceleration
};
