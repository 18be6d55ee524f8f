/*
 * Takes a snapshot of the blocks in the scene, with a box and a role for each, and answers
 * questions about positions and roles by searching it in order. It doesn't follow later changes,
 * so Capture must run once the blocks stand. Roles come from the stage's plan if that knows the
 * block, otherwise from the generation settings or the child blocks. FillContext hands the roles
 * to the objectives as sets of block GUIDs.
 */
#include "game/dungeons/run/dungeon_run_layout.hpp"

#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_plans.hpp"
#include "game/dungeons/logic/run/objective_run_context.hpp"
#include "game/dungeons/settings/dungeon_generation_settings.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"

void DungeonRunLayout::Capture(Ref<DungeonLevelStageSettings> stage) {
  Clear();
  Stage = stage;
  Key = KeyOf(stage);
  float lowest = Infinity;
  for (const auto& block : DungeonBlock::Instances()) {
    Bounds box = DungeonBlockCollider::RoomOf(*block);
    // A block without a room box is left out: no position leads to it, and RoleOf gives
    // WalkThrough for it.
    if (box.IsEmpty()) continue;
    // The lowest height is taken before the slack is added. A box that starts at Y = -4 gives a
    // LowestY of -4, while its entry reaches down to -5.
    lowest = std::min(lowest, box.Min.Y);
    box.Min.Y -= FloorSlackMetres;
    _entries.push_back({block, box, ResolveRole(*block)});
  }
  if (!_entries.empty()) LowestY = lowest;
}

Ref<DungeonBlock> DungeonRunLayout::FindBlockAt(Vec3 position) const {
  // Where boxes overlap, which the slack can cause between rooms on top of each other, the block
  // captured first wins. A block may have gone since Capture, so its reference is tested.
  for (const Entry& entry : _entries)
    if (entry.Block && entry.Bounds.Contains(position)) return entry.Block;
  return nullptr;
}

BlockRole DungeonRunLayout::RoleOf(Ref<DungeonBlock> block) const {
  for (const Entry& entry : _entries)
    if (entry.Block == block) return entry.Role;
  return BlockRole::WalkThrough;
}

bool DungeonRunLayout::IsInEndBlock(Vec3 position) const {
  const auto block = FindBlockAt(position);
  return block && RoleOf(block) == BlockRole::End;
}

void DungeonRunLayout::FillContext(ObjectiveRunContext& context) const {
  // Without entries the sets stay absent rather than empty, so a later call can still fill them.
  if (context.CountedBlockGuids || _entries.empty()) return;
  auto& counted = context.CountedBlockGuids.emplace();
  auto& chambers = context.SideChamberGuids.emplace();
  auto& secrets = context.SecretBlockGuids.emplace();
  for (const Entry& entry : _entries) {
    // Caps appear in none of the sets, whatever their role.
    if (!entry.Block || entry.Block->IsCap) continue;
    const Guid guid = entry.Block->Guid;
    switch (entry.Role) {
      case BlockRole::Exit: context.ExitBlockGuid = guid; break;
      case BlockRole::Secret: secrets.insert(guid); break;
      case BlockRole::DeadEnd:
      case BlockRole::Vault:
      // Falls through on purpose: a side chamber is also a counted block. Exit and secret blocks
      // are not among the counted ones.
      case BlockRole::Resurrection: chambers.insert(guid); [[fallthrough]];
      case BlockRole::Start:
      case BlockRole::WalkThrough:
      case BlockRole::End: counted.insert(guid); break;
    }
  }
}

StageKey DungeonRunLayout::KeyOf(Ref<DungeonLevelStageSettings> stage) {
  if (!stage) return {};
  const StageKey planned = DungeonServices::Plans ? DungeonServices::Plans->KeyOf(stage) : StageKey();
  // The plan's key goes first. Without a valid one, the key is made from the settings' own
  // numbers, with level 0 if there is no level.
  if (planned.IsValid()) return planned;
  return {stage->Level ? stage->Level->Level : 0, stage->Stage};
}

BlockRole DungeonRunLayout::ResolveRole(DungeonBlock& block) {
  if (DungeonServices::Plans)
    if (const PlacedBlock* placed = DungeonServices::Plans->TryGetPlaced(&block)) return placed->Role;
  if (const auto settings = block.DungeonGenerationSettings) {
    // Exits are tested first, so a block that matches both lists is an exit.
    if (MatchesAny(block, settings->ExitBlocks())) return BlockRole::Exit;
    if (MatchesAny(block, settings->EndBlocks())) return BlockRole::End;
  }
  // With no plan entry and no matching template, only the shape is left to judge by: a block
  // without children is a dead end.
  return block.ChildBlocks.empty() ? BlockRole::DeadEnd : BlockRole::WalkThrough;
}

// Whether the block is a copy of one of the templates. A copy has the template's name, perhaps with a number in
// parentheses.
bool DungeonRunLayout::MatchesAny(const DungeonBlock& block, const std::vector<Ref<DungeonBlock>>& templates) {
  const std::string& name = block.Object().Name;
  return std::ranges::any_of(templates, [&](auto& model) {
    if (!model || !name.starts_with(model->Object().Name)) return false;
    const size_t length = model->Object().Name.size();
    // The name is at least as long as the template's here, so if the lengths differ, a character
    // follows at that index. For the template "Hall", "Hall (2)" and "Hall(2)" match, but
    // "Hallway" and "Hall2" don't.
    return name.size() == length || name[length] == '(' || name[length] == ' ';
  });
}
