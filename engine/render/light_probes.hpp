// How much light of sky and sun reaches a point. For code that tints things whose shader ignores lights, or that has to
// know how dark a place is.
#pragma once
#include "engine/math/color.hpp"

// Ambient light, in linear colours.
struct AmbientProbe {
  Color Above, Below;
  Color Evaluate(Vec3 normal) const { return Lerp(Below, Above, normal.Y * 0.5f + 0.5f); }
};

struct LightProbeSample {
  AmbientProbe Ambient;
  // The share of the sun's light that arrives, in the channel that its Light::OcclusionChannel names. The others are 1.
  Vec4 Occlusion{1, 1, 1, 1};
};

// Probes stand on a grid. Each is measured with rays against the scenery's colliders when it is first needed, and
// forgotten when scenes come or go.
namespace LightProbes {
LightProbeSample At(Vec3 point);  // blended from the four probes around it
AmbientProbe OfOpenSky();
}  // namespace LightProbes
