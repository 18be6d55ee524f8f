// Which blocks of the stage the dungeon's map shows, and how large the stage is.
#pragma once
#include <vector>

#include "engine/core/ref.hpp"
#include "engine/math/bounds.hpp"
#include "game/dungeons/logic/map/map_blocks.hpp"

class DungeonBlock;

struct RevealedBlock {
  Ref<DungeonBlock> Block;
  MapBlockState State;  // Known: from an earlier attempt, or because somebody has told of it
};

// In the order of their making. A cap shows with the block that it closes.
std::vector<RevealedBlock> RevealedBlocks();

Bounds StageBounds();  // of all boxes; empty without any
