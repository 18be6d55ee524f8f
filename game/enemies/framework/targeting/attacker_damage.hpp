// How much damage one attacker has dealt in the last six seconds, summed up by quarter seconds.
#pragma once
#include <array>

#include "engine/core/ref.hpp"
#include "engine/math/scalar.hpp"

class SceneObject;

class AttackerDamage {
 public:
  static constexpr float WindowSeconds = 6, BucketSeconds = 0.25f;
  static constexpr int Buckets = int(WindowSeconds / BucketSeconds);

  Ref<SceneObject> Attacker;
  double LastHitAt = -Infinity;  // ticks of damage over time are no hits

  void Reset(Ref<SceneObject> attacker);
  void Add(float damage, double now, bool hit);
  float DamageWithin(double now) const;
  double LastSeen() const { return Attacker ? _lastDamageAt : -Infinity; }

  static int BucketAt(double time) { return FloorToInt(time / BucketSeconds); }
  static int SlotOf(int bucket) { return (bucket % Buckets + Buckets) % Buckets; }

 private:
  std::array<int, Buckets> _bucketOf{};
  std::array<float, Buckets> _damage{};
  double _lastDamageAt = -Infinity;
};
