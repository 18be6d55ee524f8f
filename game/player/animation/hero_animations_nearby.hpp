// Loads the clips for ladders, ledges, crates and their like when the hero comes near one.
#pragma once
#include "game/animation/lazy/lazy_animator_override_controller.hpp"

class Collider;

// All heroes share one, as they share the clips.
class HeroAnimationsNearby : public Shared {
 public:
  static constexpr float Radius = 10, CheckInterval = 1, RetryAfter = 15;

  // No new label is requested while `busy` returns true.
  HeroAnimationsNearby(Ptr<LazyAnimatorOverrideController> lazy, std::span<const Name> labels, Callback<bool()> busy);

  Task<> WatchAsync(Ref<Transform> hero, Task<> startLoadsDone);  // until he is gone, or nothing is left to load
  void Check(Vec3 position);

  bool AllAsked() const;
  bool IsDone() const { return _unsettled == 0 && AllAsked(); }

 private:
  Task<> LoadAsync(Name label);

  Ptr<LazyAnimatorOverrideController> _lazy;
  std::vector<Name> _labels;
  Callback<bool()> _busy;
  std::unordered_set<Name> _asked;
  int _unsettled = 0;  // loads that run, or wait for their next try
  std::vector<Ref<Collider>> _overlaps;
};
