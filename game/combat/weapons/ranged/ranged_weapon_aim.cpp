// Where a shot goes: at some point in the middle of the target's body, as nearly as the archer can.
#include "engine/core/random.hpp"
#include "engine/physics/collider.hpp"
#include "game/combat/character/wall_between.hpp"
#include "game/combat/weapons/ranged/line_of_fire.hpp"
#include "game/combat/weapons/ranged/ranged_weapon.hpp"
#include "game/core/math_utils.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/enemies/framework/targeting/target_markers.hpp"
#include "game/mechanics/statuses/enemy_facing_lock.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
constexpr float HerosLeastAimDistance = 1;  // at nearer targets he shoots straight ahead
constexpr float OthersAccuracy = 0.8f, MostSpreadDegrees = 5;

bool IsExcluded(Ref<Collider> collider) { return bool(collider->Find<ExcludeRangedWeaponTarget>()); }

Ref<Collider> AnyOf(const std::vector<Ref<Collider>>& colliders) {
  // The index relies on Random::Int leaving out its upper bound.
  return colliders.empty() ? nullptr : colliders[size_t(Random::Int(0, int(colliders.size())))];
}

Ref<Transform> TargetOf(Ref<PlayerTargetFinder> finder) {
  return finder && finder->CurrentTarget() ? &finder->CurrentTarget()->Tf() : nullptr;
}
Ref<Transform> TargetOf(Ref<TargetFinder> finder) {
  return finder && finder->Target() ? &finder->Target()->Tf() : nullptr;
}

// Returns the transform at the feet of the character that the collider belongs to.
const Transform& BodyOf(const Collider& part) {
  const Ref<Health> health = part.FindAbove<Health>();
  // A collider with no Health above it stands for itself.
  return health ? health->Tf() : part.Tf();
}

Vec3 Spread(Vec3 direction, float spread) {
  if (spread <= 0) return direction;
  // Each axis gets its own angle. An accuracy of 0.8 leaves a spread of 0.2, so each angle lies
  // within 1 degree either way; an accuracy of 1 returns the direction untouched.
  auto angle = [spread] { return Random::Float(-MostSpreadDegrees, MostSpreadDegrees) * spread; };
  return Quat::Euler(Vec3{angle(), angle(), angle()}) * direction;
}
}  // namespace

std::optional<Vec3> RangedWeapon::AimedByHand(const SceneObject& owner) {
  constexpr float FarAhead = 15;
  const auto hero = owner.Find<Player>();
  if (!hero || hero->TargetFinder().CurrentTarget()) return std::nullopt;
  const auto point = hero->Input().PointedAt();
  // The way is measured from the feet but applied from the chest, so the shot runs parallel to it
  // instead of dipping to the ground. A point 10 ahead on level ground gives an aim point 15 ahead
  // at chest height.
  const Vec3 ahead = owner.Tf().Forward(), way = point ? Normalized(*point - owner.Tf().Position()) : ahead;
  // 0.7 is the cosine of about 45 degrees; a mouse further to the side than that is ignored in
  // favour of straight ahead.
  const bool isAhead = Dot(Normalized(Flat(way)), ahead) > 0.7f;  // if not, the mouse may be on a wall that hides him
  return LineOfFire::ChestOf(owner) + (isAhead ? way : ahead) * FarAhead;
}

Vec3 RangedWeapon::GetDirection(SceneObject& owner, const Transform& spawnPoint, Ref<Transform> target,
                                float heightOffset, float heightSize) {
  const Vec3 muzzle = spawnPoint.Position(), feet = owner.Tf().Position();
  // Aims at a random point of the victim's own collider, or else at the centre of a random
  // collider below it. A victim without colliders is aimed at from feet to feet, which keeps the
  // shot from diving to the ground. The result isn't normalized.
  auto towards = [&](const Transform& victim, bool heedsMarkers) {
    if (auto body = victim.Find<Collider>())
      return MathUtils::RandomInside(AimBox(body->WorldBounds(), heightOffset, heightSize)) - muzzle;
    auto parts = victim.FindAllBelow<Collider>();
    if (heedsMarkers) std::erase_if(parts, IsExcluded);
    auto part = AnyOf(parts);
    return part ? part->WorldBounds().Center() - muzzle : victim.Position() - feet;
  };

  const auto byHand = AimedByHand(owner);
  // Only a starting value: each block below that applies replaces it, so their order decides who
  // has the last word.
  Vec3 direction = byHand ? *byHand - muzzle : Flat(owner.Tf().Forward());
  // A given target takes precedence over the finder's. For a victim too near, the direction from
  // above stays.
  if (auto finder = owner.FindBelow<PlayerTargetFinder>())
    if (auto victim = target ? target : TargetOf(finder);
        victim && Distance(victim->Position(), feet) > HerosLeastAimDistance)
      direction = towards(*victim, true);
  if (auto finder = owner.FindBelow<TargetFinder>())
    if (auto victim = target ? target : TargetOf(finder)) direction = towards(*victim, false);
  if (auto ai = owner.Find<AI>()) direction = EnemyFacingLock::InFront(ai, direction);

  auto stats = owner.Find<PlayerStats>();
  return Normalized(Spread(direction, 1 - (stats ? stats->ShootAccuracy() : OthersAccuracy)));
}

Bounds RangedWeapon::AimBox(const Bounds& body, float heightOffset, float heightSize) {
  constexpr float AwayFromEdges = 0.8f;
  // For a body 2 high and 1 wide with its centre at 1, a height size of 0.6 gives 1.2. An offset
  // of 0.1 of that lifts the centre to 1.12, and the factor 0.8 leaves a box 0.96 high and 0.8
  // wide, from 0.64 to 1.6.
  const Vec3 size = body.Size() * Vec3{1, heightSize, 1};
  return Bounds::Around(body.Center() + Vec3::Up * (size.Y * heightOffset), size * AwayFromEdges);
}

bool RangedWeapon::IsHittable(Ref<Collider> collider) {
  // Null counts as not hittable, so results of Find can be passed in unchecked.
  return collider && collider->Enabled() && !collider->IsTrigger() && !IsExcluded(collider);
}

Ref<Collider> RangedWeapon::FindHittableCollider(const Transform& target) {
  // The target's own collider is preferred; a random hittable part serves only if that fails, and
  // null comes back if there is none.
  if (auto own = target.Find<Collider>(); IsHittable(own)) return own;
  auto parts = target.FindAllBelow<Collider>();
  std::erase_if(parts, std::not_fn(IsHittable));
  return AnyOf(parts);
}

Ref<Transform> RangedWeapon::OwnersTarget() const {
  // The locked target goes before the body under the hero's aim, and the TargetFinder comes last.
  // Null is a valid answer, with which ShootAimed still shoots.
  if (auto target = TargetOf(_character->FindBelow<PlayerTargetFinder>())) return target;
  if (auto hero = _character->Find<Player>())
    if (auto body = hero->Input().AimedBody()) return &body->Tf();
  return TargetOf(_character->FindBelow<TargetFinder>());
}

Ref<Collider> RangedWeapon::PointBlankTarget() const {
  auto isNear = [this](Ref<Collider> body) {
    // Height is left out of the distance: a body whose centre is 1.5 away on the ground and 1
    // lower counts as 1.5.
    return body && Length(Flat(body->WorldBounds().Center() - _spawnPoint->Position())) < PointBlankRange &&
           !IsWallBetween(_character->Tf(), BodyOf(*body));
  };
  if (auto hero = _character->Find<Player>())
    if (auto aimed = hero->Input().AimedBody(); isNear(aimed)) return aimed;
  // For owners who are neither the hero nor on his side this ends in null, so their shots have to
  // fly even at close range.
  auto target = IsAlly() ? TargetOf(_character->FindBelow<TargetFinder>()) : nullptr;
  auto body = target ? FindHittableCollider(*target) : nullptr;
  return isNear(body) ? body : nullptr;
}
