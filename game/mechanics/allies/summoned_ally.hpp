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

// Stands on the object that spawns him. All that is left of him goes with it, some time after his death.
class SummonedAlly : public Component {
 public:
  struct Service {
    float Seconds = 60, CorpseSeconds = 6;
    TimerRing::Look Ring;  // about him; it is set anew as soon as it has shrunk
  };
  static SummonedAlly& Call(std::string name, const Pose& at, const Service& service);
  AsyncObjectSpawner& Spawner() const;  // to be told whom to make before the next frame

  Task<Ref<AI>> Arrives();  // some frames later; none if nobody could come
  Task<> Serves();          // from now on until he dies, at the latest when his time is up
  void Dismiss();           // also while he is still on his way

 private:
  void OnDeath();

  Service _service;
  Ref<Health> _health;
  std::unique_ptr<TimerRing> _ring;
};
