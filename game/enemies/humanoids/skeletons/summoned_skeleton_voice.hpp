// Limits how often summoned skeletons shout, so that a group of them doesn't drown out the fight.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class AudioEffect;

class SummonedSkeletonVoice {
 public:
  static constexpr double SharedGap = 1.5, OwnGap = 5;  // seconds since anybody's last shout, and since his own
  static constexpr float Volume = 0.7f;

  void Shout(Vec3 position, Ref<AudioEffect> sfx);
  bool TryShout(double now);  // returns whether he may shout; if so, this counts as a shout
  static void ResetShared() { _lastShout = -Infinity; }

 private:
  static inline double _lastShout = -Infinity;
  double _ownLastShout = -Infinity;
};
