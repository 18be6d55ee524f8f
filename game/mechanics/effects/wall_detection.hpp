// What stands around an enemy: a wall against which it could be thrown, and the ground on the way there.
#pragma once
#include "engine/physics/physics.hpp"
#include "game/enemies/framework/ai.hpp"

// Directions are level and of length 1. A wall is what is nearly upright: its normal rises or falls by `maxWallNormalY`
// at most. The enemy's own colliders and triggers don't count.
namespace WallDetection {
// The nearest wall within so many metres of the body's surface.
std::optional<CastHit> TryFind(Ref<AI> enemy, Vec3 direction, float distance, LayerMask layers, float maxWallNormalY);

// The height of the ground at the end of a way without gaps and steps higher than `maxStep`.
std::optional<float> HasGroundAlong(Ref<AI> enemy, Vec3 direction, float distance, LayerMask layers, float maxStep);

// Whether the wall that was found still stands at this height.
bool RisesTo(Ref<AI> enemy, Vec3 direction, const CastHit& wall, float y, LayerMask layers);
}  // namespace WallDetection
