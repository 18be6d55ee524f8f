// Whether an archer would shoot one of his own side in the back.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/enemies/framework/faction.hpp"

class Projectile;

namespace LineOfFire {
inline constexpr float MarginMetres = 0.2f, DefaultProjectileRadiusMetres = 0.1f;
inline constexpr float RetrySeconds = 0.5f;  // until an archer whose line was blocked checks again

float Radius(Ref<Projectile> projectile);
bool FriendlyFire(Faction shooter);  // whether that side's shots can hit its own at all
Vec3 AimPoint(const Transform& target);
Vec3 ChestOf(const SceneObject& shooter);

// Whether somebody alive on the layers of `fellows` stands between `origin` and the target.
bool IsBlocked(Vec3 origin, Ref<Transform> target, float radius, LayerMask fellows, Ref<Transform> shooter);
}  // namespace LineOfFire
