// The blocks of a dungeon, or of one endless stage, by the GUIDs of their templates: what plans know of them, and the
// templates themselves. Plans point into it, so whoever keeps a plan keeps its catalogue.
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
  void Add(Ref<DungeonBlock> block);  // not what has no metadata or no GUID there

  const BlockMetadata* TryGet(std::string_view prefabGuid) const override { return _metadata.TryGet(prefabGuid); }
  Ref<DungeonBlock> TryGetPrefab(std::string_view prefabGuid) const;
  const std::deque<BlockMetadata>& All() const { return _metadata.All(); }  // as first added

 private:
  BlockCatalog _metadata;
  std::map<std::string, Ref<DungeonBlock>, std::less<>> _prefabs;
};
