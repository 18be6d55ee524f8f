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

  // None for an unknown GUID. Called by several workers at a time.
  virtual const BlockMetadata* TryGet(std::string_view prefabGuid) const = 0;
};

// Filled first, then only read.
class BlockCatalog final : public IBlockCatalog {
 public:
  BlockCatalog() = default;
  BlockCatalog(BlockCatalog&&) = default;
  BlockCatalog& operator=(BlockCatalog&&) = default;

  // Replaces the block of the same GUID, and skips one without.
  void Add(BlockMetadata block);

  const BlockMetadata* TryGet(std::string_view prefabGuid) const override;
  const std::deque<BlockMetadata>& All() const { return _blocks; }  // as first added

 private:
  std::deque<BlockMetadata> _blocks;  // which stay where they are
  std::map<std::string, BlockMetadata*, std::less<>> _byGuid;
};
