// The minotaur's court: a hero who enters wakes him, and his death closes the quest of the forgotten temple.
#pragma once
#include "engine/scene/component.hpp"

class AsyncObjectSpawner;
class BossAreaTrigger;
class GenericPlayerTrigger;

class MinotaurBossTrigger : public Component {
 public:
  void OnCreated() override;
  void OnFirstFrame() override { AwaitHero().Detach(); }
  void Describe(Fields& f) override;

 private:
  Task<> AwaitHero();
  void BeginFight(SceneObject& minotaur);

  Ref<GenericPlayerTrigger> _trigger;
  Ref<AsyncObjectSpawner> _spawner;  // persistent, with the same Guid as the asset Boss-Minotaur
  Ref<BossAreaTrigger> _bossAreaTrigger;
};
