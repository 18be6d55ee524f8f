// Lays a chain of bones, such as a tendril, along a Bézier curve. Something else moves the curve's control points.
#pragma once
#include <array>
#include <vector>

#include "engine/animation/pose_constraint.hpp"
#include "engine/scene/transform.hpp"

// It only turns the bones, so each must point at its child along its z axis. Any weight above 0 counts as 1.
class BezierIKConstraint : public PoseConstraint {
 public:
  Ref<Transform> Root, Tip;            // both belong to the chain
  std::vector<Ref<Transform>> Points;  // from the curve's start to its end

  void Bend() override;
  void OnCreated() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  static constexpr int Steps = 100;  // pieces in which the length of the curve is measured

  Vec3 GetBezierPoint(float t) const;
  Vec3 GetPointAtDistance(float distance) const;

  std::vector<Ref<Transform>> _chain;
  float _maxReach = 0;
  std::array<Vec3, Steps + 1> _curve;  // of this frame
};
