// The cyclops before the mountain city's gates: what belongs to that fight, and its two states in the hero's save.
#pragma once
#include "engine/scene/component.hpp"
#include "game/enemies/bosses/boss_flags.hpp"

class AsyncObjectSpawner;
class Gates;
class GatesInteractionValidator_DefeatNearbyEnemiesFirst;
class GenericPlayerTrigger;

// It only holds them together. The spawner wakes him, and the lock opens the gates once he is dead.
class MountainCityCyclopsBoss : public Component {
 public:
  ObservableProperty<bool>& StateAppeared() const { return _saved.Appeared(); }
  ObservableProperty<bool>& StateKilled() const { return _saved.Killed(); }

  void Describe(Fields& f) override;

 private:
  BossFlags _saved;
  Ref<Gates> _gates;
  Ref<GatesInteractionValidator_DefeatNearbyEnemiesFirst> _gatesLock;
  Ref<Transform> _followCyclops, _fakeCyclopsTarget;
  Ref<SceneObject> _bossAreaTrigger;
  Ref<GenericPlayerTrigger> _bossAreaEnabler, _closePlayerTrigger;
  Ref<AsyncObjectSpawner> _cyclopsSpawner;
};
