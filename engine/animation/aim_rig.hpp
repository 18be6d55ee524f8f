// Turns a chain of bones towards a target: a head that looks, a torso that aims a bow.
#pragma once
#include <vector>

#include "engine/animation/pose_constraint.hpp"
#include "engine/scene/transform.hpp"

class AimRig : public PoseConstraint {
 public:
  Ref<Transform> Target;
  std::vector<Ref<Transform>> Bones;  // from the body outwards; each takes an equal part of the turn
  Vec3 Axis = Vec3::Forward;          // the last bone's axis that is to point at the target
  float Limit = 90;                   // the largest turn away from the pose, in degrees

  void Bend() override;
  void Describe(Fields& f) override;

 private:
  struct Turned {
    Quat Posed, Bent;
  };
  std::vector<Turned> _turned;
};
