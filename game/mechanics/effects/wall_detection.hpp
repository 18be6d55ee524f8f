// Finds a wall against which an enemy could be thrown, and the ground on the way there.
#pragma once
#include "engine/physics/physics.hpp"
#include "game/enemies/framework/ai.hpp"

// Directions are horizontal and of length 1. A wall is a surface that is nearly upright: its normal rises or falls by
// `maxWallNormalY` at most. Triggers and the enemy's own colliders never count as a wall or as ground.
namespace WallDetection {
// The nearest wall within `distance` metres of the body's surface.
std::optional<CastHit> TryFind(Ref<AI> enemy, Vec3 direction, float distance, LayerMask layers, float maxWallNormalY);

// The height of the ground `distance` metres away; nullopt if a gap or a step higher than `maxStep` is in between.
std::optional<float> HasGroundAlong(Ref<AI> enemy, Vec3 direction, float distance, LayerMask layers, float maxStep);

// Whether `wall`, which TryFind() has returned, reaches up to the height `y`.
bool RisesTo(Ref<AI> enemy, Vec3 direction, const CastHit& wall, float y, LayerMask layers);
}  // namespace WallDetection
