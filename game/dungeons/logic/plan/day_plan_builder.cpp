/*
 * Builds the plan of a whole dungeon, stage by stage in play order, because each stage depends on
 * the layout before it. Seeds run from root to floor to stage, so a stage's seed doesn't depend on
 * how the others turned out. The first BuildStage derives the previous rooms and the arrival from
 * the earlier layout; the second does the work and can be called directly to repeat a stage with
 * another seed.
 */
#include "game/dungeons/logic/plan/day_plan_builder.hpp"

#include <algorithm>

#include "game/dungeons/logic/dungeon_seeds.hpp"
#include "game/dungeons/logic/layout/layout_generator.hpp"
#include "game/dungeons/logic/plan/key_placement.hpp"
#include "game/dungeons/logic/plan/objective_slot_placement.hpp"
#include "game/dungeons/logic/plan/stage_predictor.hpp"

namespace {
std::vector<const GenerationRules*> InPlayOrder(std::span<const GenerationRules> stages) {
  std::vector<const GenerationRules*> ordered;
  for (const GenerationRules& rules : stages) ordered.push_back(&rules);
  // The address breaks ties: rules with the same stage keep the order of the span, so the result
  // doesn't depend on how the sort treats equal items.
  std::ranges::sort(ordered, {}, [](const GenerationRules* rules) { return std::pair(rules->Stage, rules); });
  return ordered;
}
}  // namespace

namespace DayPlanBuilder {
DayPlan Build(std::string_view dungeonGuid, DungeonDate date, std::span<const GenerationRules> stages,
              const IBlockCatalog& catalog, const PredictionSettings& prediction) {
  DayPlan plan{
      .DungeonGuid = std::string(dungeonGuid), .Date = date, .RootSeed = DungeonSeeds::Root(dungeonGuid, date)};
  std::shared_ptr<const Layout> stageBefore;
  for (const GenerationRules* rules : InPlayOrder(stages)) {
    auto [floor, stage] = rules->Stage;
    // Relies on the sorted order. Otherwise a floor could be added twice, and GetFloor would find
    // only the first.
    if (plan.Floors.empty() || plan.Floors.back().Floor != floor)
      plan.Floors.push_back({.Floor = floor, .FloorSeed = DungeonSeeds::Floor(plan.RootSeed, floor)});
    FloorPlan& floorPlan = plan.Floors.back();
    floorPlan.Stages.push_back(BuildStage(rules->Stage, DungeonSeeds::Stage(floorPlan.FloorSeed, stage), *rules,
                                          catalog, prediction, stageBefore.get()));
    // May be null if the stage has no layout; the next one is then built as if no stage came
    // before it.
    stageBefore = floorPlan.Stages.back().Generation.Layout;
  }
  return plan;
}

StagePlan BuildStage(StageKey key, uint64_t stageSeed, const GenerationRules& rules, const IBlockCatalog& catalog,
                     const PredictionSettings& prediction, const Layout* stageBefore) {
  return BuildStage(key, stageSeed, rules, catalog, prediction, WalkThroughRepeats::RoomsBefore(key, stageBefore),
                    StagePassages::ArrivalAfter(stageBefore));
}

StagePlan BuildStage(StageKey key, uint64_t stageSeed, const GenerationRules& rules, const IBlockCatalog& catalog,
                     const PredictionSettings& prediction, std::optional<RoomNames> previousRooms,
                     StagePassage arrival) {
  StagePlan plan{.Key = key, .StageSeed = stageSeed, .PreviousRooms = std::move(previousRooms), .Arrival = arrival};
  // `previousRooms` has been moved from, so the plan's copy is used. It stays in the plan for
  // building the stage again.
  plan.Generation = LayoutGenerator::Generate(rules, catalog, stageSeed, plan.PreviousRooms, arrival);
  if (!plan.Generation.Success()) {
    plan.Prediction.Facts.Stage = key;
    return plan;
  }

  const Layout& layout = *plan.Layout();
  // The order matters from here on: Predict replaces the whole prediction, so PickupBlocks has to
  // be set after it, and Taken reads the plan, so keys and fragments have to be placed before.
  plan.Prediction = StagePredictor::Predict(plan.Generation.Layout, prediction);
  plan.Keys = KeyPlacement::Place(layout, rules.Keys, stageSeed);
  plan.Fragments = FragmentPlacement::Place(layout, rules.Fragments, stageSeed);
  // A relic can't lie in the room of a key or a fragment.
  plan.Prediction.Facts.PickupBlocks =
      ObjectiveSlotPlacement::PickupBlocks(layout, ObjectiveSlotPlacement::Taken(plan));
  return plan;
}
}  // namespace DayPlanBuilder
