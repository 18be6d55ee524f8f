// One enemy as the dungeons use it: its template, what it holds and wears, and how large it stands there.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"

class EquipmentPreset;

class DungeonEnemySetting : public Asset {
 public:
  AssetRef<Template> Prefab;
  std::vector<Ptr<EquipmentPreset>> Presets;  // by EquipmentPresetIndex of the floor, which follows the hero's level
  std::vector<SpawnOverride> Overrides;       // each replaces what the dungeon would give under that name
  Vec3 RootScale = Vec3::One;                 // in world space, whatever the scale of the spawner's parents

  // Readies a spawner for this enemy. The caller then starts the spawn.
  void ApplyTo(AsyncObjectSpawner& spawner, int level, int presetIndex) const;
  void ScaleSpawner(Transform& spawner) const { SetWorldScale(spawner, RootScale); }
  static void SetWorldScale(Transform& transform, Vec3 worldScale);

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  float _spawnHeight = 0;  // metres above the spot
};
