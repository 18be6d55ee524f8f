/*
 * Keeps one block for each template GUID: the deque owns the blocks, and the map finds them.
 */
#include "game/dungeons/logic/layout/block_catalog.hpp"

void BlockCatalog::Add(BlockMetadata block) {
  if (block.PrefabGuid.empty()) return;
  auto [entry, isNew] = _byGuid.try_emplace(block.PrefabGuid);
  // Overwriting a known block in place keeps pointers from TryGet valid, but they then show the
  // new data.
  if (isNew)
    entry->second = &_blocks.emplace_back(std::move(block));
  else
    *entry->second = std::move(block);
}

const BlockMetadata* BlockCatalog::TryGet(std::string_view prefabGuid) const {
  auto entry = _byGuid.find(prefabGuid);
  return entry == _byGuid.end() ? nullptr : entry->second;
}
