// A path through the world that things can be moved along.
#pragma once
#include "engine/math/baked_path.hpp"
#include "engine/scene/component.hpp"

struct SplineSampledPoint {
  Vec3 WorldPosition;
  Quat WorldRotation;
};

class BakedSpline : public Component {
 public:
  float TotalLength() const { return _path.Length; }
  bool LocalSpace() const { return _localSpace; }
  SplineSampledPoint Sample(float t) const;  // 0 is its start and 1 its end

  void Describe(Fields& f) override;

 private:
  BakedPath _path;
  bool _localSpace = false;
  Ref<Transform> _spline;  // the object that a path in local space is relative to; default: this one
};
