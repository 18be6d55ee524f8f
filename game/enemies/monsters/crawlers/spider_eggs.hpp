// Eggs that hatch when the hero comes near, unless he breaks them first.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/core/ranged_float.hpp"

class GenericPlayerTrigger;
class Health;
class NavObstacle;
class Template;

class SpiderEggSpawner : public Component {
 public:
  void Spawn() { Hatch().Detach(); }

  // After the delay, spawns one spider in each frame. The egg may be destroyed meanwhile, but the spawning stops if the
  // scene or the parent is.
  static Task<> SpawnSpiders(Ptr<Template> spider, int count, Vec3 position, Ref<Transform> parent, Ref<Scene> scene,
                             float delay);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> Hatch();

  Ref<Health> _health;
  Ref<NavObstacle> _obstacle;  // null: that of its own object, if any
  Ptr<Template> _spiderTemplate;
  RangedFloat _spawnCount{2, 3};
  float _navMeshSettleDelay = 0.25f;  // the ground under the egg takes a moment to become walkable
};

// The eggs of one place. They hatch when the hero first touches a trigger, each after a random delay.
class SpiderEggsSpawnerController : public Component {
 public:
  void Spawn();

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> SpawnEgg(Ref<SpiderEggSpawner> egg);

  std::vector<Ref<SpiderEggSpawner>> _eggs;
  std::vector<Ref<GenericPlayerTrigger>> _triggers;
  RangedFloat _spawnRate{1.5f, 4};  // seconds until an egg hatches
  bool _triggered = false;
};
