// The blocks that dungeons are built from, by the GUID of their template.
#pragma once
#include <deque>
#include <map>
#include <string>
#include <string_view>

#include "game/dungeons/logic/layout/block_metadata.hpp"

class IBlockCatalog {
 public:
  virtual ~IBlockCatalog() = default;

  // Returns null for an unknown GUID. May be called by several workers at a time.
  virtual const BlockMetadata* TryGet(std::string_view prefabGuid) const = 0;
};

// Must be filled before workers read it.
class BlockCatalog final : public IBlockCatalog {
 public:
  BlockCatalog() = default;
  BlockCatalog(BlockCatalog&&) = default;
  BlockCatalog& operator=(BlockCatalog&&) = default;

  // Replaces the block of the same GUID, and ignores a block without a GUID.
  void Add(BlockMetadata block);

  const BlockMetadata* TryGet(std::string_view prefabGuid) const override;
  const std::deque<BlockMetadata>& All() const { return _blocks; }  // in the order in which they were first added

 private:
  std::deque<BlockMetadata> _blocks;  // a deque, since the map points to its elements
  std::map<std::string, BlockMetadata*, std::less<>> _byGuid;
};
