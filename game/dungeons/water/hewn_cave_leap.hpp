// How an enemy comes out of deep water: up to the surface, and from there onto the bank or a deck.
//
//   if (const auto origin = HewnCaveLeap::TryFindOrigin(landing))
//     co_await HewnCaveLeap::Ashore(enemy, "water-rise", {*origin, landing, landing}, splash);
#pragma once
#include <optional>

#include "engine/assets/template.hpp"
#include "engine/core/name.hpp"
#include "engine/core/task.hpp"
#include "engine/scene/transform.hpp"

class AI;

namespace HewnCaveLeap {
inline constexpr float Depth = 1.6f;    // the enemy starts this far below the surface
inline constexpr float RimLift = 0.1f;  // and jumps off this far above it
inline constexpr float RiseSeconds = 1.1f, JumpSeconds = 0.6f, JumpHeight = 0.7f;
inline constexpr float Reach = 3;      // at most from the landing to the water
inline constexpr float MinOut = 1.5f;  // at least from the landing to where the enemy surfaces, if that is deep

constexpr Vec3 Under(Vec3 origin, float surface) { return {origin.X, surface - Depth, origin.Z}; }
constexpr Vec3 Rim(Vec3 origin, float surface) { return {origin.X, surface + RimLift, origin.Z}; }

// Returns where the enemy surfaces: straight out from the landing, beyond the water's edge. If the landing is at the
// edge, it is towards the water's middle.
Vec3 Origin(Vec3 landing, Vec3 deepEdge, Vec3 deepCentre);

std::optional<Vec3> TryFindOrigin(Vec3 landing);  // nullopt if no deep water is near enough

// The caller must have stopped whatever else moves the body, and protected it from the water (see HeldEnemy). The body
// looks towards `face`. Ends early if the body is destroyed.
Task<> OutOfWater(Transform& body, Vec3 under, Vec3 rim, Vec3 landing, Vec3 face);

// A jump onto a deck or off it. The caller must have prepared the body as for OutOfWater.
Task<> Across(Transform& body, Vec3 landing);

// The whole leap of an enemy that isn't held yet, with a splash where it comes up. The landing becomes its home.
struct Way {
  Vec3 Origin, Landing, Face;
};
Task<> Ashore(AI& enemy, Name holder, Way way, Ptr<Template> splash);
}  // namespace HewnCaveLeap
