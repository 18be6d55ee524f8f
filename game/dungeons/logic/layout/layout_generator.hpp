// Builds the layout of a stage. The same rules, blocks, seed, previous rooms and arrival give the same layout on every
// machine.
#pragma once
#include <cstdint>
#include <optional>

#include "game/dungeons/logic/layout/block_catalog.hpp"
#include "game/dungeons/logic/layout/generation_rules.hpp"
#include "game/dungeons/logic/layout/room_repeats.hpp"

namespace LayoutGenerator {
// The rooms of the stage before are avoided where the rules ask for variety; the start block must suit the arrival.
// The layout points to the catalogue's blocks.
LayoutResult Generate(const GenerationRules& rules, const IBlockCatalog& catalog, uint64_t stageSeed,
                      const std::optional<RoomNames>& previousRooms = {}, StagePassage arrival = StagePassage::Door);
}  // namespace LayoutGenerator
