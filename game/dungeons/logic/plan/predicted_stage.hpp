// What a stage will hold once its blocks are loaded, known before: plan and scene roll the same.
#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/dungeons/logic/layout/layout.hpp"
#include "game/dungeons/logic/plan/stage_facts.hpp"

struct PredictedCoffin {
  Guid ChestGuid;
  bool Trapped = false;
  DungeonElement Element = DungeonElement::None;  // of its explosion
};

// GUIDs of objects are those of the run, scoped to their block.
struct PredictedBlock {
  int LayoutIndex = 0;
  Guid BlockGuid;
  std::string PrefabGuid;
  BlockRole Role = BlockRole::Start;
  std::vector<Guid> ActiveSlotGuids;  // the enemy slots that spawn
  std::vector<Guid> LootChestGuids;   // coffins too
  std::vector<PredictedCoffin> Coffins;
  int ActiveTrapDevices = 0, ActiveSpears = 0, ActivePlates = 0;
  int EnemyHazards = 0;  // active traps and trapped coffins that can hurt enemies
};

struct PredictedStage {
  std::shared_ptr<const ::Layout> Layout;  // none when the stage could not be laid out
  StageFacts Facts;
  std::vector<PredictedBlock> Blocks;  // by layout index
  std::set<Guid> SlotSet;              // every enemy slot that spawns

  void LeaveEmpty(int block, const Guid& slot) {  // nobody comes there after all
    std::erase(Blocks[size_t(block)].ActiveSlotGuids, slot);
    SlotSet.erase(slot);
  }
};
