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

inline Hooks<bool(Vec3)> Zones;  // traps and sinking floors say yes to the points that they threaten

bool IsGrounded(Vec3 point);
bool IsDry(Vec3 point);  // and in no zone
bool IsGroundedAndDry(Vec3 point);
bool IsUsable(Vec3 point);  // both, and one can walk there
Point NearbyUsable(Vec3 around);

// The first guess, and then the same or a better one that is usable. Both give something if there is a spawn point.
Point Choose(std::span<const Vec3> newestFirst, Test grounded, Test dry, Point lastDry, Point spawn, Point lastNavMesh);
Point Confirm(Point chosen, std::span<const Vec3> newestFirst, Point lastDry, Test usable,
              FunctionRef<Point(Vec3)> nearbyUsable, Point spawn);
}  // namespace DungeonRevivePoint
