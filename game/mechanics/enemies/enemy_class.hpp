// What kind of enemy this is, and who stands near whom: the questions that every mechanic asks.
#pragma once
#include "engine/core/function_ref.hpp"
#include "game/enemies/framework/ai.hpp"

class Player;

enum class EnemyRank : int32_t { Regular, Big, Boss };  // the big and the bosses can't be thrown, stopped or petrified

// An enemy that isn't there is nothing, near nobody, and no error. Distances are in metres, and include their end.
namespace EnemyClass {
EnemyRank RankOf(bool isBoss, bool bouncesKicks);
EnemyRank RankOf(AI& enemy);  // as it was when somebody first asked
bool IsBoss(Ref<AI> enemy);
bool IsBig(Ref<AI> enemy);
bool IsRegular(Ref<AI> enemy);

bool IsChampion(Ref<AI> enemy);
bool IsHumanoid(Ref<AI> enemy);   // it can be executed
bool IsBeastKind(Ref<AI> enemy);  // an animal or plant, even if it is a boss
bool IsBeast(Ref<AI> enemy);
bool IsRanged(Ref<AI> enemy);

bool IsEnemy(Ref<AI> enemy);                    // of the hero: alive, awake and hostile
bool IsFoe(Ref<AI> enemy);                      // hostile, also if it sleeps or is dead
Ref<AI> Behind(Ref<const SceneObject> target);  // whose body a struck object belongs to, friend or foe
Ref<AI> TryGetEnemy(Ref<const SceneObject> target);
Ref<AI> TryGetFoe(Ref<const SceneObject> target);
bool IsFightingSomeoneElse(const Player& player, Ref<AI> enemy);
bool IsHunted(const Player& player, float metres = 10);  // an enemy so near has chosen him as its target

int CountEnemiesNear(Vec3 position, float radius, Ref<AI> except = nullptr);
bool AnyAllyNear(Vec3 position, float radius);  // of the hero
bool AnyOtherEnemyNear(Ref<AI> enemy, float radius);
Ref<AI> NearestEnemy(Vec3 position, float radius, Ref<AI> except = nullptr, FunctionRef<bool(AI&)> where = {});
bool StandsNear(Ref<AI> enemy, Vec3 place, float radius);    // so far over the ground, on one level
bool IsNextTo(Ref<AI> target, Ref<AI> enemy, float radius);  // so far between their bodies, on one level

// For what sweeps or charges along a line on the ground.
float AlongPath(Vec3 position, Vec3 from, Vec3 to);  // 0 at its start, 1 at its end
bool TouchesPath(Vec3 position, float bodyRadius, Vec3 from, Vec3 to, float halfWidth);
bool TouchesPath(Ref<AI> enemy, Vec3 from, Vec3 to, float halfWidth);
}  // namespace EnemyClass
