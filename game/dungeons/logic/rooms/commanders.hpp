// Which enemies of a stage are commanders: at most one in a block, and at most `stageCap` in the whole stage.
#pragma once
#include <set>
#include <vector>

#include "game/dungeons/logic/layout/layout.hpp"

namespace Commanders {
// The spawners that get a commander. `allowsCommander` has a flag for each placed block.
std::set<Guid> Pick(const Layout& layout, const std::vector<bool>& allowsCommander, int stageCap);

// The spawner that would get the block's commander, or an empty GUID.
Guid SlotIn(const PlacedBlock& placed);
}  // namespace Commanders
