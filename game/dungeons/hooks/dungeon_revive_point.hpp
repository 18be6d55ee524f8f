// Where in a dungeon the hero can be revived without dying again at once.
#pragma once
#include <optional>
#include <span>

#include "engine/core/event.hpp"
#include "engine/core/function_ref.hpp"
#include "engine/math/vector.hpp"

namespace DungeonRevivePoint {
using Point = std::optional<Vec3>;
using Test = FunctionRef<bool(Vec3)>;

inline Hooks<bool(Vec3)> Zones;  // return true for points where the hero mustn't be revived, as in a trap

bool IsGrounded(Vec3 point);
bool IsDry(Vec3 point);  // neither in water nor in one of the Zones
bool IsGroundedAndDry(Vec3 point);
bool IsUsable(Vec3 point);  // grounded, dry, and on the navigation mesh
Point NearbyUsable(Vec3 around);

// `Choose` returns a first candidate. `Confirm` returns that point if it is usable, otherwise another usable point, and
// `spawn` if there is none. Neither returns nullopt if `spawn` is set.
Point Choose(std::span<const Vec3> newestFirst, Test grounded, Test dry, Point lastDry, Point spawn, Point lastNavMesh);
Point Confirm(Point chosen, std::span<const Vec3> newestFirst, Point lastDry, Test usable,
              FunctionRef<Point(Vec3)> nearbyUsable, Point spawn);
}  // namespace DungeonRevivePoint
