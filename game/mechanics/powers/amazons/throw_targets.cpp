// Whom the hero can throw an axe at.
#include "game/combat/character/wall_between.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/powers/amazons/amazons_throw.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/player.hpp"

namespace {
float LevelDistance(const Player& hero, const AI& enemy) {
  return Length(Flat(enemy.Tf().Position() - hero.Tf().Position()));
}
}  // namespace

// The enemy's radius widens the reach: with a Reach of 3 and a radius of 0.5, an enemy whose
// middle is 3.5 m away still counts.
bool UM_AmazonSagarides_AmazonsThrow::AnyEnemyInReach(const Player& hero) const {
  return std::ranges::any_of(AI::Instances(), [&](const Ref<AI>& enemy) {
    return EnemyClass::IsEnemy(enemy) && LevelDistance(hero, *enemy) <= Reach + enemy->ControllerRadius();
  });
}

// TargetOf may pass null, so IsEnemy has to come before the tests that dereference the enemy. The
// wall test comes last, after the plain arithmetic.
bool UM_AmazonSagarides_AmazonsThrow::CanAimAt(const Player& hero, Ref<AI> enemy) const {
  return EnemyClass::IsEnemy(enemy) && LevelDistance(hero, *enemy) <= ThrowRange &&
         IsWithinSlope(hero.Tf().Position(), enemy->Tf().Position()) && HasFlightLine(hero, *enemy);
}

// The allowed height grows with distance: at a MaxSlope of 30 degrees and 10 m, it is about 5.8 m.
// Close by, where the slope allows almost nothing, MaxHeightGap is the lower limit.
bool UM_AmazonSagarides_AmazonsThrow::IsWithinSlope(Vec3 from, Vec3 to) const {
  const float rise = Length(Flat(to - from)) * std::tan(ToRadians(MaxSlope));
  return std::abs(to.Y - from.Y) <= std::max(MasteryTargeting::MaxHeightGap, rise);
}

bool UM_AmazonSagarides_AmazonsThrow::HasFlightLine(const Player& hero, const AI& enemy) const {
  const Vec3 hand = hero.Tf().Position() + Vec3::Up * ReleaseHeight;
  return !IsWallBetween(hand, AimPoint(enemy), 0, hero.Attacker().EnvironmentLayers(), &hero.Tf(), &enemy.Tf());
}

Vec3 UM_AmazonSagarides_AmazonsThrow::AimPoint(const AI& enemy) {
  const auto body = enemy.Controller();
  return body ? body->WorldBounds().Center() : enemy.Tf().Position() + Vec3::Up;
}

// The enemy the hero is targeting wins even if others are nearer. If he can't be aimed at, the
// nearest one who can is taken, or null if there is none.
Ref<AI> UM_AmazonSagarides_AmazonsThrow::TargetOf(const Player& hero) const {
  const Ref<Health> meant = hero.TargetFinder().CurrentTarget();
  const Ref<AI> enemy = meant ? EnemyClass::TryGetEnemy(&meant->Object()) : nullptr;
  if (CanAimAt(hero, enemy)) return enemy;

  Ref<AI> nearest;
  float best = Infinity;
  for (const Ref<AI>& other : AI::Instances()) {
    // Null entries get Infinity, which is never below best, so they are skipped before CanAimAt.
    const float distance = other ? LevelDistance(hero, *other) : Infinity;
    if (distance >= best || !CanAimAt(hero, other)) continue;
    nearest = other;
    best = distance;
  }
  return nearest;
}
