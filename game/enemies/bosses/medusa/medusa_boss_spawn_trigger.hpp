// Spawns Medusa when somebody uses a chest or hits an urn of her temple.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class ArenaCharacterTrigger;
class AsyncObjectSpawner;
class BossAreaTrigger;
class Collider;
class Health;
class LootChest;

class MedusaBossSpawnTrigger : public Component {
 public:
  void SpawnBoss();  // does nothing if she was spawned on this visit, or was killed before

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void BeginFight(SceneObject& medusa);
  void AdvanceQuestWithDeathOf(Health& medusa);
  void LetThroughWalls(bool isLetThrough) const;
  Task<> CloseWallsBehindHer();
  bool IsInSpawnArea() const;

  std::vector<Ref<Health>> _activateOnDamage;
  std::vector<Ref<LootChest>> _activateOnInteraction;
  Ref<SceneObject> _activateOnSpawn;  // on from the start of the fight
  Ref<AsyncObjectSpawner> _medusaSpawner;
  Ref<BossAreaTrigger> _bossAreaTrigger;
  std::vector<Ref<Collider>> _spawnAreaWalls;  // that she passes on her way out, and not back
  Ref<ArenaCharacterTrigger> _spawnTrigger;
  Ref<SceneObject> _medusaInstance;
};
