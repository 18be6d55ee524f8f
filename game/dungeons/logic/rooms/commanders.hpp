// Which enemies of a stage are commanders: one at most in a block, and so many in the whole stage.
#pragma once
#include <set>
#include <vector>

#include "game/dungeons/logic/layout/layout.hpp"

namespace Commanders {
// The spawners that get a commander. `allowsCommander` has a flag for each placed block.
std::set<Guid> Pick(const Layout& layout, const std::vector<bool>& allowsCommander, int stageCap);

// The spawner that would carry the block's commander; the empty one when there is none.
Guid SlotIn(const PlacedBlock& placed);
}  // namespace Commanders
