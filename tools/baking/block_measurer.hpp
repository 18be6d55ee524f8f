// Finds out what plans must know of a block from the scene that was made of it, and whether everything there can be
// reached.
#pragma once
#include <string>
#include <vector>

#include "game/dungeons/logic/layout/block_metadata.hpp"

namespace BlockMeasurer {
// Into `block`, which has its connectors already.
void Measure(const std::string& scene, BlockMetadata& block, std::vector<std::string>& problems);
}  // namespace BlockMeasurer
