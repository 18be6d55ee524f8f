// Keeps a band of summoned skeletons from drowning the fight in their cries.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class AudioEffect;

class SummonedSkeletonVoice {
 public:
  static constexpr double SharedGap = 1.5, OwnGap = 5;  // seconds since anybody's last shout, and since his own
  static constexpr float Volume = 0.7f;

  void Shout(Vec3 position, Ref<AudioEffect> sfx);
  bool TryShout(double now);  // a yes counts as a shout
  static void ResetShared() { _lastShout = -Infinity; }

 private:
  static inline double _lastShout = -Infinity;
  double _ownLastShout = -Infinity;
};
