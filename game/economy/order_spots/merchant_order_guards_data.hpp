// Who guards the chests of merchants' orders, region by region.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"

class EquipmentPreset;

class MerchantOrderGuardSettings : public Asset {
 public:
  float Chance = 0.35f;  // that a spot is guarded
  int MinGuards = 2, MaxGuards = 4;
  float GuardRadius = 3.5f;                   // of their ring around the chest
  float EnemySearchRadius = 30;               // only kinds of enemies that live this near come, if there are any
  float PlayerLevelShare = 0.9f;              // guards have about this share of the hero's level
  std::vector<int> PresetStepLevels{20, 35};  // guards are better armed for each of these that the hero has reached

  AssetRef<Template> Camp;
  float CampChance = 0.5f;  // of guarded chests, where there is room for a camp
  AssetRef<Template> Clutter;
  float ClutterChance = 0.6f;  // of all chests without a camp, guarded or not
  bool MarkChest = true;

  void Describe(Fields& f) override;
};

class MerchantOrderGuardsData : public Asset {
 public:
  struct GuardEnemy {
    AssetRef<Template> EnemyTemplate;
    Vec3 Scale = Vec3::One;
    int Level = 1;                              // the lowest possible: it grows with the hero's level
    std::vector<Ptr<EquipmentPreset>> Presets;  // the weakest first
    std::vector<SpawnOverride> Overrides;
    float Weight = 1;
    std::vector<Vec3> Sources;  // where such enemies live
    void Describe(Fields& f);
  };
  struct Location {
    std::string LocationPrefix;  // for order spots whose LocationName() begins with this
    Ptr<MerchantOrderGuardSettings> Settings;
    std::vector<GuardEnemy> Enemies;
    bool CanGuard() const { return Settings && !Enemies.empty(); }
    void Describe(Fields& f);
  };

  // The location with the longest prefix that fits, or null.
  static const Location* For(std::string_view locationName);

  void Describe(Fields& f) override;

 private:
  std::vector<Location> _locations;
};
