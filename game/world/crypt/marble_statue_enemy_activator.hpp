// A statue that is, or may become, a marble sentinel.
#pragma once
#include "engine/scene/component.hpp"
#include "game/core/observable_property.hpp"

class AsyncObjectSpawner;
class SceneObject;

// Once the hero has defeated the statues, each has an even chance every day to be awake when he comes. One that he
// kills can't wake again before the next day.
class MarbleStatueEnemyActivator : public Component {
 public:
  static ObservableProperty<bool>& ActivationPossible();  // saved, and shared by all statues

  Ref<SceneObject> Statue() const { return _statue; }
  Ref<AsyncObjectSpawner> Enemy() const { return _enemy; }

  void Activate();  // wakes the sentinel now

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  bool IsAwakeToday() const;

  Ref<SceneObject> _statue;
  Ref<AsyncObjectSpawner> _enemy;
};
