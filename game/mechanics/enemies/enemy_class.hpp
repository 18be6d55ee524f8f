// Checks that many mechanics need: what kind an enemy is, and who stands near whom.
#pragma once
#include "engine/core/function_ref.hpp"
#include "game/enemies/framework/ai.hpp"

class Player;

enum class EnemyRank : int32_t { Regular, Big, Boss };  // most powers can't throw or petrify Big and Boss

// Enemies may be null: the checks then return false. Distances are in metres, and inclusive.
namespace EnemyClass {
EnemyRank RankOf(bool isBoss, bool bouncesKicks);
EnemyRank RankOf(AI& enemy);  // cached: as it was at the first call
bool IsBoss(Ref<AI> enemy);
bool IsBig(Ref<AI> enemy);
bool IsRegular(Ref<AI> enemy);

bool IsChampion(Ref<AI> enemy);
bool IsHumanoid(Ref<AI> enemy);   // it can be executed
bool IsBeastKind(Ref<AI> enemy);  // its controller implements IBeastKind, like those of most animals and plants
bool IsBeast(Ref<AI> enemy);      // the same, but false for bosses
bool IsRanged(Ref<AI> enemy);

bool IsEnemy(Ref<AI> enemy);                    // of the hero: alive, awake and hostile
bool IsFoe(Ref<AI> enemy);                      // hostile, even if it sleeps or is dead
Ref<AI> Behind(Ref<const SceneObject> target);  // the enemy or ally that a struck object belongs to, or null
Ref<AI> TryGetEnemy(Ref<const SceneObject> target);
Ref<AI> TryGetFoe(Ref<const SceneObject> target);
bool IsFightingSomeoneElse(const Player& player, Ref<AI> enemy);
// Whether an enemy this near fights the hero, or a helper that he has summoned.
bool IsHunted(const Player& player, float metres = 10);
// Whether a character within 25 m of the hero, for which `where` returns true, is fighting somebody or is blinded. Ask
// this before unloading a scene: the hero may have drawn its enemies far away from it, and they would vanish.
bool AnyFightsNear(const Player& player, FunctionRef<bool(AI&)> where);

int CountEnemiesNear(Vec3 position, float radius, Ref<AI> except = nullptr);
bool AnyAllyNear(Vec3 position, float radius);  // of the hero
bool AnyOtherEnemyNear(Ref<AI> enemy, float radius);
Ref<AI> NearestEnemy(Vec3 position, float radius, Ref<AI> except = nullptr, FunctionRef<bool(AI&)> where = {});
bool StandsNear(Ref<AI> enemy, Vec3 place, float radius);  // `radius` is horizontal; the heights must be about the same
// Whether the two are at most `radius` apart, at about the same height. This is measured from the surface of the
// enemy's body to that of the target or, for a regular target, to its middle.
bool IsNextTo(Ref<AI> target, Ref<AI> enemy, float radius);

// For things that sweep or charge along a line on the ground.
float AlongPath(Vec3 position, Vec3 from, Vec3 to);  // the nearest point of the path: 0 is its start, 1 its end
bool TouchesPath(Vec3 position, float bodyRadius, Vec3 from, Vec3 to, float halfWidth);
bool TouchesPath(Ref<AI> enemy, Vec3 from, Vec3 to, float halfWidth);
}  // namespace EnemyClass
