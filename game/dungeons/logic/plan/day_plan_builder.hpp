// Builds day plans. The same arguments give the same plan on every machine. Can be called on any thread, as long as
// nobody changes the arguments meanwhile. The plan points to the catalogue's blocks.
#pragma once
#include <cstdint>
#include <span>
#include <string_view>

#include "game/dungeons/logic/layout/block_catalog.hpp"
#include "game/dungeons/logic/plan/day_plan.hpp"
#include "game/dungeons/logic/plan/par_time.hpp"

namespace DayPlanBuilder {
// `stages` has the rules of all stages of the dungeon, in any order. If a stage can't be laid out, its `Generation` has
// the reason, and the other stages are still built.
DayPlan Build(std::string_view dungeonGuid, DungeonDate date, std::span<const GenerationRules> stages,
              const IBlockCatalog& catalog, const PredictionSettings& prediction);

// Builds one stage. `stageBefore` is the layout of the stage played before it, or null.
StagePlan BuildStage(StageKey key, uint64_t stageSeed, const GenerationRules& rules, const IBlockCatalog& catalog,
                     const PredictionSettings& prediction, const Layout* stageBefore);

// For a stage that couldn't be laid out: builds it again with another seed, but the same previous rooms and arrival.
StagePlan BuildStage(StageKey key, uint64_t stageSeed, const GenerationRules& rules, const IBlockCatalog& catalog,
                     const PredictionSettings& prediction, std::optional<RoomNames> previousRooms,
                     StagePassage arrival);
}  // namespace DayPlanBuilder
