/*
 * Lays a flat grid of points over the rectangle between two markers, measured along this object's
 * own axes, so that the grid turns with the object.
 */
#include "game/world/air/auto_light_probes.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(AutoLightProbes);

std::vector<Vec3> AutoLightProbes::GeneratePointsInRotatedBox(bool worldSpace) const {
  // A step of 0 would keep the loops below from ever ending.
  if (!_boundsMin || !_boundsMax || _step <= 0) return {};
  // The markers may be any two opposite corners: local x values of 7 and -3 give a range from -3
  // to 7.
  const Vec3 one = Tf().ToLocal(_boundsMin->Position()), other = Tf().ToLocal(_boundsMax->Position());
  const Vec3 min = Min(one, other), max = Max(one, other);
  std::vector<Vec3> points;
  for (float x = min.X; x <= max.X; x += _step)
    for (float z = min.Z; z <= max.Z; z += _step)
      points.push_back(worldSpace ? Tf().ToWorld({x, 0, z}) : Vec3{x, 0, z});
  return points;
}

void AutoLightProbes::Describe(Fields& f) {
  f("probes", _probes);
  f("boundsMin", _boundsMin);
  f("boundsMax", _boundsMax);
  f("step", _step);
  f("height", _height);
  f("verticalProbeCount", _verticalProbeCount);
  f("verticalProbeSpacing", _verticalProbeSpacing);
}

void AutoLightProbes::Validate(Checker& check) const { check.Expect(_step > 0, "needs a step above 0"); }
