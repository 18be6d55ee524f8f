/*
 * Narrows down which rooms, enemies and chests count for a run's objectives, using the predicted
 * stage. Sets of enemies, chests and counted rooms that the caller has chosen are kept as the
 * starting point. Where the prediction offers nothing, a set stays unset, which stands for a wider
 * rule and not for "none".
 */
#include "game/dungeons/logic/run/objective_run_context.hpp"

#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/plan/end_trial_once.hpp"

namespace {
void SortBlocks(const Layout& layout, ObjectiveRunContext& context) {
  auto& counted = context.CountedBlockGuids.emplace();
  if (!context.SideChamberGuids) context.SideChamberGuids.emplace();
  if (!context.SecretBlockGuids) context.SecretBlockGuids.emplace();

  for (const PlacedBlock& placed : layout.Blocks) {
    if (placed.Block && placed.Block->IsCap) continue;
    switch (placed.Role) {
      case BlockRole::Exit: context.ExitBlockGuid = placed.Guid; break;
      case BlockRole::Secret: context.SecretBlockGuids->insert(placed.Guid); break;
      // A side chamber is also a room to visit, hence the fallthrough: a vault lands in both sets,
      // a walk-through room only in the counted one.
      case BlockRole::DeadEnd:
      case BlockRole::Vault:
      case BlockRole::Resurrection: context.SideChamberGuids->insert(placed.Guid); [[fallthrough]];
      case BlockRole::Start:
      case BlockRole::WalkThrough:
      case BlockRole::End: counted.insert(placed.Guid); break;
    }
  }
}

std::set<Guid> VaultChestsOf(const Layout& layout) {
  std::set<Guid> chests;
  for (const PlacedBlock& placed : layout.Blocks) {
    if (placed.Role != BlockRole::Vault || !placed.Block) continue;
    for (const ChestMeta& chest : placed.Block->Chests)
      if (chest.Kind == ChestKind::Guarded) chests.insert(DungeonRolls::ChestGuid(placed.Guid, chest.Guid));
  }
  return chests;
}
}  // namespace

void ObjectiveRunContext::Fill(const PredictedStage& prediction) {
  // An empty set would mean that no enemy counts, so it isn't copied.
  if (!SlotGuids && !prediction.SlotSet.empty()) SlotGuids = prediction.SlotSet;
  if (!ChestGuids && !prediction.Blocks.empty()) {
    ChestGuids.emplace();
    for (const PredictedBlock& block : prediction.Blocks)
      if (block.Role != BlockRole::Secret) ChestGuids->insert(block.LootChestGuids.begin(), block.LootChestGuids.end());
  }
  if (prediction.Layout) VaultChestGuids = VaultChestsOf(*prediction.Layout);
  if (!CountedBlockGuids && prediction.Layout) SortBlocks(*prediction.Layout, *this);

  // Must follow the filling of SlotGuids: earlier, there might be nothing to erase from, and the
  // enemies of the finished trial would be added afterwards.
  if (EndTrialDone && SlotGuids)
    for (const Guid& slot : EndTrialOnce::SkippedSlots(prediction)) SlotGuids->erase(slot);
}
