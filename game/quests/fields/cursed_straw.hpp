// The cursed straw on Kostas's field, and what lies below it.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/save/schema/world/object_states.hpp"

class AsyncObjectSpawner;
class ObjectSpawner;
class ParticleSystem;
class SceneObject;

// A stalk, and the bundle that it leaves when it is cut. It stands above both, since the stalk goes.
class CursedStraw : public Component {
 public:
  ObservableProperty<bool>& CutFlag() const { return _cut->State; }
  bool IsCut() const { return CutFlag(); }
  void CutWithoutASickle();
  void LiftCurse();

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<ObjectSpawner> _spawner;  // of the stalk
  Ref<ParticleSystem> _curseParticles;
  Ref<SceneObject> _strawBundle;
  Ref<ObjectState<>> _cut;
};

// A patch of it. When its last stalk falls, those who lie below rise, one by one.
class CutPoisonedStrawQuestCompleter_Stage : public Component {
 public:
  Event<> EnemiesSpawnStart, AllEnemiesDefeated, AllCut;
  bool IsAllCut() const { return _allCut; }
  bool IsAllEnemiesDefeated() const { return _allEnemiesDefeated; }

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void StopCurseOnceBurnt();
  Task<> LookAround();
  Task<> TrySpawnEnemies();
  Task<> SpawnEnemyWithRandomDelay(Ref<AsyncObjectSpawner> spawner);
  void TryCompleteQuest();

  std::vector<Ref<CursedStraw>> _straws;
  std::vector<Ref<AsyncObjectSpawner>> _enemies;
  int _beaten = 0;
  bool _allCut = false, _allEnemiesDefeated = false;
};

// All patches together move the quest on.
class CutPoisonedStrawQuestCompleter : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> LookAround();
  void TryCompleteCutQuest();
  void TryCompleteEnemiesQuest();
  void UpdateEnemiesQuest();

  std::vector<Ref<CutPoisonedStrawQuestCompleter_Stage>> _stages;
};
