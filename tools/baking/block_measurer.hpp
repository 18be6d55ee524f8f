// Finds out from a block's baked scene what plans must know of it, and whether its doorways, enemies, chests and slots
// can be reached.
#pragma once
#include <string>
#include <vector>

#include "game/dungeons/logic/layout/block_metadata.hpp"

namespace BlockMeasurer {
// Adds what it finds to `block`, which must have its connectors already.
void Measure(const std::string& scene, BlockMetadata& block, std::vector<std::string>& problems);
}  // namespace BlockMeasurer
