// A stage of a floor: what it is generated from, who lives there, and its fog.
#pragma once
#include <vector>

#include "engine/assets/asset_ref.hpp"

class DungeonEnemyGroupSettings;
class DungeonGenerationSettings;
class DungeonLevelSettings;
class FogVolumeData;

class DungeonLevelStageSettings : public Asset {
 public:
  struct WeightedEnemyGroup {
    Ptr<DungeonEnemyGroupSettings> Group;
    float Weight = 1;
    void Describe(Fields& f);
  };

  Ref<DungeonLevelSettings> Level;
  int Stage = 0;  // its number on the floor, from 1
  AssetRef<DungeonGenerationSettings> GenerationSettings;
  Ptr<DungeonEnemyGroupSettings> BaseEnemyGroup;
  std::vector<WeightedEnemyGroup> BranchEnemyGroups;  // that side branches may have instead
  Ptr<DungeonEnemyGroupSettings> DenEnemyGroup;       // of beast dens; null: the base group
  int CommanderCap = 0;
  int DefendFamilies = 2;  // how many families take part in a defence, at most
  bool FakeBeams = false;  // whether DungeonLightBeam objects are shown
  Ptr<FogVolumeData> OwnFog;

  Ref<FogVolumeData> Fog() const;  // OwnFog, by default the dungeon's; may be null
  std::vector<double> BranchWeights() const;

  // The group at an index of BranchEnemyGroups, or for BranchFamilies::BeastDen. By default the base group.
  Ref<DungeonEnemyGroupSettings> FamilyAt(int index) const;
  int BaseFamilyIndex() const;  // index of the base group in BranchEnemyGroups, or -1

  bool IsEndless() const;
  int EnemyLevelFor(double jitterUnit) const;
  int EquipmentPresetIndex() const;

  // A copy with another number, for runs without end. Only the returned Ptr keeps it alive.
  Ptr<DungeonLevelStageSettings> CreateRuntimeStage(int stage) const;

  void Describe(Fields& f) override;
};
