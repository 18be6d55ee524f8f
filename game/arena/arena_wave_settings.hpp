// The settings of a wave, which come from the content.
#pragma once
#include <optional>
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "game/core/ranged_float.hpp"
#include "game/enemies/framework/equipment/equipment_preset.hpp"

struct ArenaEnemySettings {
  AssetRef<Template> Prefab;
  Ptr<::EquipmentPreset> EquipmentPreset;
  int Level = 1;
  std::optional<float> KillTimer;  // the seconds after which the enemy dies by itself

  void Describe(Fields& f) {
    f("template", Prefab, Fill::Required);
    f("preset", EquipmentPreset);
    f("level", Level);
    f("killTimer", KillTimer);
  }
};

struct ArenaWaveSettings {
  enum class WaveType : uint8_t {
    All,         // each entry once and in order; when the cap is reached, all must die before more come
    TotalCount,  // `TotalCount` random entries; when the cap is reached, each death lets the next one come
  };

  std::vector<ArenaEnemySettings> EnemyPrefabs;
  WaveType Type = WaveType::All;
  RangedFloat RandomCount = 1;  // the cap: how many may live at once
  int TotalCount = 0;

  void Describe(Fields& f) {
    f("enemies", EnemyPrefabs);
    f("type", Type);
    f("randomCount", RandomCount);
    f("totalCount", TotalCount);
  }
};
