// A stage of a floor: what it is generated from, who lives there, and its air.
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
  Ptr<DungeonEnemyGroupSettings> DenEnemyGroup;       // of beast dens; the base group without one
  int CommanderCap = 0;
  int DefendFamilies = 2;  // how many families take part in a wave of a defence
  bool FakeBeams = false;  // whether light falls into it
  Ptr<FogVolumeData> OwnFog;

  Ref<FogVolumeData> Fog() const;  // its own, else the dungeon's, if that has one
  std::vector<double> BranchWeights() const;

  // By the numbers of BranchFamilies. The base group stands in for whatever there is none.
  Ref<DungeonEnemyGroupSettings> FamilyAt(int index) const;
  int BaseFamilyIndex() const;  // where the base group is among those of the branches; -1 if nowhere

  bool IsEndless() const;
  int EnemyLevelFor(double jitterUnit) const;
  int EquipmentPresetIndex() const;

  // A copy with another number, for runs without end. It lives as long as somebody holds it.
  Ptr<DungeonLevelStageSettings> CreateRuntimeStage(int stage) const;

  void Describe(Fields& f) override;
};
