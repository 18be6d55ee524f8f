// The cursed straw on Kostas's field, and what lies below it.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/save/schema/world/object_states.hpp"

class AsyncObjectSpawner;
class ObjectSpawner;
class ParticleSystem;
class SceneObject;

// A stalk, and the bundle that it leaves when it is cut. This component belongs on an object above both, since the
// stalk's own object is destroyed.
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

// A patch of cursed straw. When its last stalk is cut, the dead who lie below rise one by one.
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

// Moves the quest on when all patches are cut, and when all their dead are beaten.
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
