/*
 * Keeps templates and their plan data under the same GUID, so that a planned block leads back to
 * its template. Adding settings adds each of their blocks in turn.
 */
#include "game/dungeons/blocks/scene/dungeon_block_catalog.hpp"

#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_metadata.hpp"
#include "game/dungeons/settings/dungeon_generation_settings.hpp"

void DungeonBlockCatalog::Add(const DungeonGenerationSettings& settings) {
  for (const Ref<DungeonBlock>& block : settings.AllBlocks()) Add(block);
}

void DungeonBlockCatalog::Add(Ref<DungeonBlock> block) {
  auto metadata = block ? block->Find<DungeonBlockMetadata>() : nullptr;
  if (!metadata || metadata->PrefabGuid().empty()) return;
  // A new GUID gets a null entry here, which can't equal `block`, as a null block has already
  // returned.
  Ref<DungeonBlock>& known = _prefabs[metadata->PrefabGuid()];
  if (known == block) return;  // stages share most of their blocks
  known = block;
  _metadata.Add(metadata->ToLogic());
}

Ref<DungeonBlock> DungeonBlockCatalog::TryGetPrefab(std::string_view prefabGuid) const {
  auto found = _prefabs.find(prefabGuid);
  return found == _prefabs.end() ? nullptr : found->second;
}
