// Where a shot at somebody comes from, and whether a guard can do anything about it.
#pragma once
#include "engine/math/vector.hpp"

class Component;
class Projectile;
struct DungeonTrapBlockable;

namespace IncomingShot {
bool IsUnblockable(const Projectile& shot);  // by what it was told when it was shot
// Towards the archer, or back along its way if there is none. That of a trap counts before both.
Vec3 TowardsSource(const Component& target, const Projectile& shot, const DungeonTrapBlockable* trap = nullptr);
bool IsInFront(const Component& target, const Projectile& shot, const DungeonTrapBlockable* trap = nullptr);
}  // namespace IncomingShot
