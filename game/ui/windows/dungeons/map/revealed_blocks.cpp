/*
 * Works out what the map shows of the blocks that exist now, from the saved reveal flag of each
 * and from whether this run has entered it. Nothing is cached, so each call walks the live
 * instances again and reflects their present state.
 */
#include "game/ui/windows/dungeons/map/revealed_blocks.hpp"

#include "engine/core/table.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/save/schema/dungeons/dungeons.hpp"

namespace {
using Parents = Table<Ref<DungeonBlock>, Ref<DungeonBlock>>;

// Maps each cap to the block that has it as a child, in one pass. Other blocks have no entry,
// which is how StateOf tells them from caps.
Parents ParentsOfCaps() {
  Parents parents;
  for (const auto& block : DungeonBlock::Instances())
    for (const auto& child : block->ChildBlocks)
      if (child && child->IsCap) parents[child] = block;
  return parents;
}

// A block without a stage counts as not revealed, and its cache isn't asked.
bool IsRevealed(const DungeonBlock& block) { return block.DungeonLevelStage && block.Cache().IsRevealed; }

MapBlockState StateOf(const DungeonBlock& block, const Ref<DungeonBlock>& capOf) {
  const bool runActive = DungeonHooks::IsRunActive();
  const bool revealed = IsRevealed(block), entered = DungeonRunEvents::HasEntered(block.Guid);
  if (!capOf) return MapBlockStates::Of(revealed, entered, runActive);
  return MapBlockStates::OfCap(revealed, entered, IsRevealed(*capOf), DungeonRunEvents::HasEntered(capOf->Guid),
                               runActive);
}
}  // namespace

std::vector<RevealedBlock> RevealedBlocks() {
  const Parents parents = ParentsOfCaps();
  std::vector<RevealedBlock> shown;
  for (const auto& block : DungeonBlock::Instances()) {
    const auto* parent = parents.Find(block);
    const MapBlockState state = StateOf(*block, parent ? *parent : nullptr);
    if (state != MapBlockState::Hidden) shown.push_back({block, state});
  }
  return shown;
}

Bounds StageBounds() {
  // Starts from nothing rather than from a zero box, which would pull the world's origin into the
  // bounds.
  Bounds stage = Bounds::Nothing();
  for (const auto& box : DungeonBlockCollider::Instances()) stage = stage.With(box->WorldBounds());
  return stage;
}
