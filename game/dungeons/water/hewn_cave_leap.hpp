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
inline constexpr float Depth = 1.6f;    // below the surface it begins
inline constexpr float RimLift = 0.1f;  // above the surface it jumps off
inline constexpr float RiseSeconds = 1.1f, JumpSeconds = 0.6f, JumpHeight = 0.7f;
inline constexpr float Reach = 3;      // from the landing to the water
inline constexpr float MinOut = 1.5f;  // from the landing to where it comes up

constexpr Vec3 Under(Vec3 origin, float surface) { return {origin.X, surface - Depth, origin.Z}; }
constexpr Vec3 Rim(Vec3 origin, float surface) { return {origin.X, surface + RimLift, origin.Z}; }

// Where it comes up, as seen from the landing: beyond the water's edge, or towards its middle.
Vec3 Origin(Vec3 landing, Vec3 deepEdge, Vec3 deepCentre);

std::optional<Vec3> TryFindOrigin(Vec3 landing);  // none if no deep water is near enough

// Whoever moves it has switched off what else would, and has it spared by the water (HeldEnemy). It looks towards
// `face`. Ends early if the body goes.
Task<> OutOfWater(Transform& body, Vec3 under, Vec3 rim, Vec3 landing, Vec3 face);

// Onto a deck or off it. Who moves the body has done the same for it.
Task<> Across(Transform& body, Vec3 landing);

// All of it for an enemy whom nobody holds yet, with a splash where he comes up. He defends the place where he lands.
struct Way {
  Vec3 Origin, Landing, Face;
};
Task<> Ashore(AI& enemy, Name holder, Way way, Ptr<Template> splash);
}  // namespace HewnCaveLeap
