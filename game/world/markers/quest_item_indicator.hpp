// On an enemy: if its spawner has the override "quest", the enemy glints with gold until it dies.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"

class Health;

class QuestItemIndicator : public Component, public ISpawnedInitializer {
 public:
  void Initialize(const SpawnOverrides& overrides) override;
  void Describe(Fields& f) override;

 private:
  Task<> Show();
  void Hide() const;

  Ref<Health> _health;
  Ref<SceneObject> _sign;
};
