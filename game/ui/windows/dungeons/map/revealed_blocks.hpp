// Which blocks of the stage the dungeon's map shows, and how large the stage is.
#pragma once
#include <vector>

#include "engine/core/ref.hpp"
#include "engine/math/bounds.hpp"
#include "game/dungeons/logic/map/map_blocks.hpp"

class DungeonBlock;

struct RevealedBlock {
  Ref<DungeonBlock> Block;
  MapBlockState State;  // Known: revealed, but not entered in this run
};

// All blocks that aren't hidden, in the order of their creation. A cap is shown together with the block that it closes.
std::vector<RevealedBlock> RevealedBlocks();

Bounds StageBounds();  // around the boxes of all blocks; empty if there are none
