/*
 * Lowers hits on a Health before they count. Each component adds a handler to DamageValidation in
 * OnCreated, and the handler changes the hit's ModifiedDamage, which HealthBase subtracts
 * afterwards. A hit that is reduced to 0 is still announced through DamageTaken.
 */
#include "game/combat/health/damage_constraints.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"

REGISTER_TYPE(OtherHealthShield);
REGISTER_TYPE(PercentageMaxDamageConstraint);
REGISTER_TYPE(MaxArrowsDamageConstraint);

void OtherHealthShield::Describe(Fields& f) {
  f("health", _health, Fill::Self);
  f("otherSpawners", _otherSpawners);
  f("otherHealths", _otherHealths);
}

void OtherHealthShield::OnCreated() {
  for (auto guardian : _otherHealths) Track(guardian);
  for (auto spawner : _otherSpawners)
    spawner->Spawned.Add(this, [this](SceneObject& spawned) { Track(spawned.Find<Health>()); });
  _health->DamageValidation.Add(DamageValidationId::MaxArrowsDamageConstraint, this,
                                [this](DamageValidationEventArgs& hit) {
                                  if (IsGuarded()) FixedDamageTag::Limit(hit, 0);
                                });
}

// Takes guardians set in the data as well as spawned ones; a spawned object without a Health is
// ignored.
void OtherHealthShield::Track(Ref<Health> guardian) {
  if (!guardian) return;
  _healths.push_back(guardian);
  guardian->Death.Add(this, [this, guardian](const DamageTakenEventArgs&) { std::erase(_healths, guardian); });
}

// A spawner that hasn't completed counts as a guardian, so the shield holds before its first spawn
// and between spawns.
bool OtherHealthShield::IsGuarded() const {
  return std::ranges::any_of(_healths, [](auto guardian) { return guardian && guardian->IsAlive(); }) ||
         std::ranges::any_of(_otherSpawners, [](auto spawner) { return spawner && !spawner->IsCompleted; });
}

void PercentageMaxDamageConstraint::Describe(Fields& f) {
  f("health", _health, Fill::Self);
  f("minHitsToDestroy", _minHitsToDestroy);
}

void PercentageMaxDamageConstraint::Validate(Checker& check) const {
  // The handler divides by this number.
  check.Expect(_minHitsToDestroy > 0, "needs a minHitsToDestroy above 0");
}

void PercentageMaxDamageConstraint::OnCreated() {
  _health->DamageValidation.Add(
      DamageValidationId::PercentageMaxDamageConstraint, this, [this](DamageValidationEventArgs& hit) {
        // The maximum is read at each hit, so changes to it count. With 200 health and 3 hits the
        // limit is 67, and three full hits are just enough.
        FixedDamageTag::Limit(hit, RoundToInt(float(_health->MaxValue()) / _minHitsToDestroy));
      });
}

void MaxArrowsDamageConstraint::Describe(Fields& f) {
  f("health", _health, Fill::Self);
  f("maxArrowsAllowed", _maxArrowsAllowed);
  f("timeThresholdSeconds", _timeThresholdSeconds);
  f("blockedLabel", _blockedLabel);
}

void MaxArrowsDamageConstraint::OnCreated() {
  _health->DamageValidation.Add(DamageValidationId::MaxArrowsDamageConstraint, this, &MaxArrowsDamageConstraint::Judge);
}

void MaxArrowsDamageConstraint::Judge(DamageValidationEventArgs& hit) {
  const auto shot = hit.Damager ? hit.Damager->Find<Projectile>() : nullptr;
  // Hits without a projectile, such as those with no damager, aren't limited here.
  if (!shot || LetsPass(shot)) return;
  constexpr Color Grey{0.5f, 0.5f, 0.5f};
  hit.ModifiedDamage = 0;
  DamagePopup::Spawn(hit.Damager->Tf().Position(), _blockedLabel, Grey);
}

// The shot that opens a period isn't listed, and later shots don't prolong the period. With 3
// allowed, the next four shots are listed, as the size is 0 to 3 when each arrives. The fifth
// finds a size of 4 and is blocked.
bool MaxArrowsDamageConstraint::LetsPass(Ref<Projectile> shot) {
  if (Time::Now() >= _lastProjectileDamageAt + _timeThresholdSeconds) {
    _lastProjectileDamageAt = Time::Now();
    _projectilesDamage.clear();
    return true;
  }
  if (int(_projectilesDamage.size()) <= _maxArrowsAllowed) AddUnique(_projectilesDamage, shot);
  // A listed shot passes again if it hits more than once, even when the list is full.
  return int(_projectilesDamage.size()) <= _maxArrowsAllowed || Contains(_projectilesDamage, shot);
}
