/*
 * Answers what a stage needs to know, falling back to something more general where it has no data
 * of its own: to the dungeon for fog, to the base group for enemies, to the floor for levels and
 * equipment. Branch groups are addressed by their index, which BranchWeights, FamilyAt and
 * BaseFamilyIndex all share.
 */
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"

#include <fmt/format.h>

#include "engine/data/counterparts.hpp"
#include "engine/data/types.hpp"
#include "game/dungeons/logic/layout/branch_families.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/world/air/fog_volume.hpp"

REGISTER_TYPE(DungeonLevelStageSettings);

Ref<FogVolumeData> DungeonLevelStageSettings::Fog() const {
  if (OwnFog) return OwnFog;
  return Level && Level->Dungeon ? Ref<FogVolumeData>(Level->Dungeon->Fog) : nullptr;
}

// A missing group gets weight 0 instead of being skipped, so that positions stay those of
// BranchEnemyGroups: {A 2, none 1, B 3} gives {2, 0, 3}, and index 2 still means B in FamilyAt.
std::vector<double> DungeonLevelStageSettings::BranchWeights() const {
  std::vector<double> weights;
  for (const auto& [group, weight] : BranchEnemyGroups) weights.push_back(group ? weight : 0);
  return weights;
}

// The den is looked at first, because its index is a special one. The sign is checked before the
// cast to size_t, which would turn a negative index into a huge one.
Ref<DungeonEnemyGroupSettings> DungeonLevelStageSettings::FamilyAt(int index) const {
  if (index == BranchFamilies::BeastDen && DenEnemyGroup) return DenEnemyGroup;
  const bool isBranch = index >= 0 && size_t(index) < BranchEnemyGroups.size();
  if (isBranch && BranchEnemyGroups[size_t(index)].Group) return BranchEnemyGroups[size_t(index)].Group;
  return BaseEnemyGroup;
}

int DungeonLevelStageSettings::BaseFamilyIndex() const {
  const auto found = std::ranges::find(BranchEnemyGroups, BaseEnemyGroup, &WeightedEnemyGroup::Group);
  return found == BranchEnemyGroups.end() ? -1 : int(found - BranchEnemyGroups.begin());
}

bool DungeonLevelStageSettings::IsEndless() const { return Level && Level->IsEndless(); }

// A stage without a floor has enemies of level 1, and equipment preset 0 below.
int DungeonLevelStageSettings::EnemyLevelFor(double jitterUnit) const {
  return Level ? Level->EnemyLevelFor(*this, jitterUnit) : 1;
}

int DungeonLevelStageSettings::EquipmentPresetIndex() const { return Level ? Level->EquipmentPresetIndex() : 0; }

Ptr<DungeonLevelStageSettings> DungeonLevelStageSettings::CreateRuntimeStage(int stage) const {
  auto copy = Assets::Create<DungeonLevelStageSettings>(fmt::format("{}-{}", AssetName(), stage));
  // Copies just the fields named in Describe, so a new field must be added there to reach runtime
  // stages. The number is among them and is therefore set afterwards.
  CopyFields(copy.Get(), this, DescribedFields());
  copy->Stage = stage;
  return copy;
}

void DungeonLevelStageSettings::WeightedEnemyGroup::Describe(Fields& f) {
  f("group", Group);
  f("weight", Weight);
}

void DungeonLevelStageSettings::Describe(Fields& f) {
  f("level", Level, Fill::Required);
  f("stage", Stage);
  f("generationSettings", GenerationSettings);
  f("baseEnemyGroup", BaseEnemyGroup);
  f("branchEnemyGroups", BranchEnemyGroups);
  f("denEnemyGroup", DenEnemyGroup);
  f("commanderCap", CommanderCap);
  f("defendFamilies", DefendFamilies);
  f("fog", OwnFog);
  f("fakeBeams", FakeBeams);
}
