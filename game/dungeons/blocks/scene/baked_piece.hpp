// Implemented by pieces of a block's scene that the plan of a stage must know of, such as traps, chests and enemies.
// Each piece adds itself to the block's metadata, so that the baker, which collects them, needs no change for a new
// kind.
#pragma once
#include "game/dungeons/logic/layout/block_metadata.hpp"

// Where the baker found a piece.
struct BakedPlace {
  std::vector<KeepLink> KeepChain;  // the random choices that may remove it
  Int3 LocalPosition;               // in millimetres, relative to the block
};

class IBakedPiece {
 public:
  virtual ~IBakedPiece() = default;
  virtual void AddTo(BlockMetadata& block, const BakedPlace& place) const = 0;
};
