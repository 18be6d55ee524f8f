// Builds day plans from nothing but their arguments: the same ones give the same plan, on every machine and thread.
// Works on any thread, as long as nobody changes the arguments meanwhile. The plan points to the catalogue's blocks.
#pragma once
#include <cstdint>
#include <span>
#include <string_view>

#include "game/dungeons/logic/layout/block_catalog.hpp"
#include "game/dungeons/logic/plan/day_plan.hpp"
#include "game/dungeons/logic/plan/par_time.hpp"

namespace DayPlanBuilder {
// The rules of all stages of the dungeon, in any order. A stage that can't be laid out doesn't hinder the others: its
// Generation says why.
DayPlan Build(std::string_view dungeonGuid, DungeonDate date, std::span<const GenerationRules> stages,
              const IBlockCatalog& catalog, const PredictionSettings& prediction);

// One stage, after the layout of the stage played before it, if there is one.
StagePlan BuildStage(StageKey key, uint64_t stageSeed, const GenerationRules& rules, const IBlockCatalog& catalog,
                     const PredictionSettings& prediction, const Layout* stageBefore);

// One stage, for another try: as it was planned after the stage before it, but with a seed of its own.
StagePlan BuildStage(StageKey key, uint64_t stageSeed, const GenerationRules& rules, const IBlockCatalog& catalog,
                     const PredictionSettings& prediction, std::optional<RoomNames> previousRooms,
                     StagePassage arrival);
}  // namespace DayPlanBuilder
