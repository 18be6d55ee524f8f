// What a stage will hold once its blocks are loaded. It is known beforehand, since plan and scene make the same rolls.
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

// Objects have the GUIDs here that they get in a run: see BlockGuids::Scoped.
struct PredictedBlock {
  int LayoutIndex = 0;
  Guid BlockGuid;
  std::string PrefabGuid;
  BlockRole Role = BlockRole::Start;
  std::vector<Guid> ActiveSlotGuids;  // the enemy slots that spawn
  std::vector<Guid> LootChestGuids;   // including coffins
  std::vector<PredictedCoffin> Coffins;
  int ActiveTrapDevices = 0, ActiveSpears = 0, ActivePlates = 0;
  int EnemyHazards = 0;  // active traps and trapped coffins that can hurt enemies
};

struct PredictedStage {
  std::shared_ptr<const ::Layout> Layout;  // null if the stage could not be laid out
  StageFacts Facts;
  std::vector<PredictedBlock> Blocks;  // by layout index
  std::set<Guid> SlotSet;              // every enemy slot that spawns

  void LeaveEmpty(int block, const Guid& slot) {  // no enemy comes there after all
    std::erase(Blocks[size_t(block)].ActiveSlotGuids, slot);
    SlotSet.erase(slot);
  }
};
