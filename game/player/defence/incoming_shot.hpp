// Where a shot at somebody comes from, and whether a guard can do anything about it.
#pragma once
#include "engine/math/vector.hpp"

class Component;
class Projectile;
struct DungeonTrapBlockable;

namespace IncomingShot {
bool IsUnblockable(const Projectile& shot);  // by the tags in its CustomDamageData
// The direction to the archer, or back along the shot's path if there is none. For a trap, against its Travel.
Vec3 TowardsSource(const Component& target, const Projectile& shot, const DungeonTrapBlockable* trap = nullptr);
bool IsInFront(const Component& target, const Projectile& shot, const DungeonTrapBlockable* trap = nullptr);
}  // namespace IncomingShot
