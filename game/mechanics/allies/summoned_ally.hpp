// Somebody whom a power calls to the hero's side for a while.
#pragma once
#include <memory>
#include <string>

#include "engine/math/pose.hpp"
#include "engine/scene/component.hpp"
#include "game/mechanics/effects/timer_ring.hpp"

class AI;
class AsyncObjectSpawner;
class Health;

// The component's own object spawns the ally. Some time after his death, that object is destroyed, and his body with
// it.
class SummonedAlly : public Component {
 public:
  struct Service {
    float Seconds = 60, CorpseSeconds = 6;
    TimerRing::Look Ring;  // shows the time that is left; updated every `ShrinkTime` seconds
  };
  static SummonedAlly& Call(std::string name, const Pose& at, const Service& service);
  AsyncObjectSpawner& Spawner() const;  // the caller must set at once whom it spawns

  Task<Ref<AI>> Arrives();  // waits until the ally is spawned; returns null if that failed
  Task<> Serves();          // waits until he dies or his time is up, and then dismisses him
  void Dismiss();           // kills him; can also be called while he is still being spawned

 private:
  void OnDeath();

  Service _service;
  Ref<Health> _health;
  std::unique_ptr<TimerRing> _ring;
};
