// How the baker of blocks learns what a block's scene holds. Each piece of which plans must know adds its own row, so a
// new kind of trap, chest or puzzle needs no change of the baker.
#pragma once
#include "game/dungeons/logic/layout/block_metadata.hpp"

// Where the baker found a piece.
struct BakedPlace {
  std::vector<KeepLink> KeepChain;  // the rolls of all above it that may be left out
  Int3 LocalPosition;               // in the block
};

class IBakedPiece {
 public:
  virtual ~IBakedPiece() = default;
  virtual void AddTo(BlockMetadata& block, const BakedPlace& place) const = 0;
};
