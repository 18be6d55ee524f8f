// Spawns an enemy here, and a new one some seconds after each death.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"

class ReturningEnemy : public Component {
 public:
  void OnFirstFrame() override { KeepSpawning().Detach(); }
  void Describe(Fields& f) override;

 private:
  Task<> KeepSpawning();

  AssetRef<Template> _template;
  std::vector<SpawnOverride> _overrides;
  float _secondsAway = 8;
};
