/*
 * Keeps recent damage in a ring of 24 buckets; DamageWithin skips slots whose bucket is too old,
 * so nothing has to expire them.
 */
#include "game/enemies/framework/targeting/attacker_damage.hpp"

void AttackerDamage::Reset(Ref<SceneObject> attacker) {
  Attacker = attacker;
  LastHitAt = _lastDamageAt = -Infinity;
  _damage.fill(0);
}

void AttackerDamage::Add(float damage, double now, bool hit) {
  const int bucket = BucketAt(now);
  const auto slot = size_t(SlotOf(bucket));
  // At 7.5 s bucket 30 falls in slot 6, which may still hold the sum of bucket 6 from 1.5 s.
  if (std::exchange(_bucketOf[slot], bucket) != bucket) _damage[slot] = 0;
  _damage[slot] += damage;
  _lastDamageAt = now;
  if (hit) LastHitAt = now;
}

float AttackerDamage::DamageWithin(double now) const {
  const int newest = BucketAt(now);
  float sum = 0;
  for (size_t slot = 0; slot < Buckets; ++slot)
    if (int age = newest - _bucketOf[slot]; age >= 0 && age < Buckets) sum += _damage[slot];
  return sum;
}
