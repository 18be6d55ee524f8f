// The cyclops in front of the mountain city's gates: what belongs to that fight, and its two states in the hero's save.
#pragma once
#include "engine/scene/component.hpp"
#include "game/enemies/bosses/boss_flags.hpp"

class AsyncObjectSpawner;
class BossAreaTrigger;
class Gates;
class GatesInteractionValidator_DefeatNearbyEnemiesFirst;
class GenericPlayerTrigger;

// His spawner makes him when the hero comes near, and from then on his ground has its banner and music. The gates' lock
// lets them open once all enemies there are dead.
class MountainCityCyclopsBoss : public Component {
 public:
  ObservableProperty<bool>& StateAppeared() const { return _saved.Appeared(); }
  ObservableProperty<bool>& StateKilled() const { return _saved.Killed(); }

  void OnCreated() override;
  void OnFirstFrame() override { AwaitCyclops().Detach(); }
  void Describe(Fields& f) override;

 private:
  Task<> AwaitCyclops();

  BossFlags _saved;
  Ref<Gates> _gates;
  Ref<GatesInteractionValidator_DefeatNearbyEnemiesFirst> _gatesLock;
  Ref<Transform> _followCyclops, _fakeCyclopsTarget;
  Ref<BossAreaTrigger> _bossAreaTrigger;
  Ref<GenericPlayerTrigger> _bossAreaEnabler, _closePlayerTrigger;
  Ref<AsyncObjectSpawner> _cyclopsSpawner;
};
