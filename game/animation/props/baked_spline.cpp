/*
 * Looks up a pose on the baked path. A path in local space is then carried into the world by the
 * transform it refers to, or by the object's own.
 */
#include "game/animation/props/baked_spline.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"

REGISTER_TYPE(BakedSpline);

void BakedSpline::Describe(Fields& f) {
  f("path", _path);
  f("localSpace", _localSpace);
  f("spline", _spline);
}

SplineSampledPoint BakedSpline::Sample(float t) const {
  const Pose point = _path.At(t);
  if (!_localSpace) return {point.Position, point.Rotation};
  const Transform& space = _spline ? *_spline : Tf();
  return {space.ToWorld(point.Position), space.Rotation() * point.Rotation};
}
