// How much of sky and sun reaches a point: for what is tinted by code, since no shader lights it.
#pragma once
#include "engine/math/color.hpp"

// The light that comes from all around, linear.
struct AmbientProbe {
  Color Above, Below;
  Color Evaluate(Vec3 normal) const { return Lerp(Below, Above, normal.Y * 0.5f + 0.5f); }
};

struct LightProbeSample {
  AmbientProbe Ambient;
  Vec4 Occlusion{1, 1, 1, 1};  // in the channel of the sun (Light::OcclusionChannel): 1 where it shines
};

// Probes stand on a grid. Each is measured with rays against the scenery's colliders when it is first needed, and
// forgotten when scenes come or go.
namespace LightProbes {
LightProbeSample At(Vec3 point);  // blended from the four probes around it
AmbientProbe OfOpenSky();
}  // namespace LightProbes
