#include "game/dungeons/run/dungeon_run_layout.hpp"

#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_plans.hpp"
#include "game/dungeons/logic/run/objective_run_context.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"

Ref<DungeonBlock> DungeonRunLayout::FindBlockAt(Vec3 position) const {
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
  if (context.CountedBlockGuids || _entries.empty()) return;
  auto& counted = context.CountedBlockGuids.emplace();
  auto& chambers = context.SideChamberGuids.emplace();
  auto& secrets = context.SecretBlockGuids.emplace();
  for (const Entry& entry : _entries) {
    if (!entry.Block || entry.Block->IsCap) continue;
    const Guid guid = entry.Block->Guid;
    switch (entry.Role) {
      case BlockRole::Exit: context.ExitBlockGuid = guid; break;
      case BlockRole::Secret: secrets.insert(guid); break;
      case BlockRole::DeadEnd:
      case BlockRole::Vault:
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
  if (planned.IsValid()) return planned;
  return {stage->Level ? stage->Level->Level : 0, stage->Stage};
}
