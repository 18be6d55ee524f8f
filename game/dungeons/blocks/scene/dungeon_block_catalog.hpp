// The metadata and the templates of all blocks of a dungeon, or of one endless stage, by the GUIDs of the templates.
// Plans have pointers into the catalogue, so it must exist as long as they do.
#pragma once
#include <map>
#include <string>

#include "engine/core/ref.hpp"
#include "game/dungeons/logic/layout/block_catalog.hpp"

class DungeonBlock;
class DungeonGenerationSettings;

class DungeonBlockCatalog final : public IBlockCatalog {
 public:
  void Add(const DungeonGenerationSettings& settings);
  void Add(Ref<DungeonBlock> block);  // ignores a block without metadata, or with an empty GUID in it

  const BlockMetadata* TryGet(std::string_view prefabGuid) const override { return _metadata.TryGet(prefabGuid); }
  Ref<DungeonBlock> TryGetPrefab(std::string_view prefabGuid) const;
  const std::deque<BlockMetadata>& All() const { return _metadata.All(); }  // in order of their first addition

 private:
  BlockCatalog _metadata;
  std::map<std::string, Ref<DungeonBlock>, std::less<>> _prefabs;
};
