/*
 * Works out what a stage still asks for once its end trial is done: no keys or fragments, and kill
 * targets no higher than the remaining enemies, coffins and traps allow. Reachable turns the
 * `done` flag into the index of the end block to leave out, and Bound picks the count that fits
 * the objective's kind. Nothing is stored here, so the caller passes the same flag to each call.
 */
#include "game/dungeons/logic/plan/end_trial_once.hpp"

#include <algorithm>

#include "game/dungeons/logic/plan/stage_predictor.hpp"
#include "game/dungeons/logic/week/dungeon_progress.hpp"

namespace {
// Returns -1 if there is no end block.
int EndIndex(const PredictedStage& prediction) {
  // The index comes from the layout but is used on the prediction's blocks, so one past their end
  // also counts as no end block.
  int end = prediction.Layout ? prediction.Layout->EndIndex : -1;
  return end < int(prediction.Blocks.size()) ? end : -1;
}

// `without` must be negative or a valid block index. With 20 slots, 6 of them in the end block, 14
// remain.
int Slots(const PredictedStage& prediction, int without) {
  int slots = int(prediction.SlotSet.size());
  return without < 0 ? slots : slots - int(prediction.Blocks[size_t(without)].ActiveSlotGuids.size());
}

int LargestRoom(const PredictedStage& prediction, int without) {
  int largest = 0;
  for (int i = 0; i < int(prediction.Blocks.size()); ++i)
    if (i != without) largest = std::max(largest, int(prediction.Blocks[size_t(i)].ActiveSlotGuids.size()));
  return largest;
}

// How many kills with the element are possible outside the end block: all of `target` if a source can be used again and
// again.
int ElementSourcesLeft(const PredictedStage& prediction, DungeonElement wanted, int target) {
  // If no element is asked for, there are no sources to count, and the target stands.
  if (wanted == DungeonElement::None) return target;
  int end = EndIndex(prediction), count = 0;
  for (const PlacedBlock& placed : prediction.Layout->Blocks) {
    if (placed.Index == end || !placed.Block || !placed.Block->HasBlockScene) continue;
    for (const PredictedCoffin& coffin : prediction.Blocks[size_t(placed.Index)].Coffins)
      if (coffin.Trapped && coffin.Element == wanted) ++count;
    for (const TrapMeta& trap : placed.Block->Traps) {
      if (!trap.Damages || !StagePredictor::IsTrapActive(placed.Guid, trap) ||
          StagePredictor::ElementOf(*prediction.Layout, placed, trap) != wanted)
        continue;
      // One repeatable trap is enough for any target, so counting stops. Otherwise each trapped
      // coffin and each single-use trap adds one: two coffins and one trap give 3.
      if (trap.Repeatable) return target;
      ++count;
    }
  }
  return count;
}

// Returns the highest target that the stage allows. `end` is the index of an end block whose traps and enemies don't
// count, or -1 if the whole stage counts.
int Bound(const PickedObjective& pick, const PredictedStage& prediction, int end) {
  switch (pick.Kind) {
    case ObjectiveKind::KillStreak:
    case ObjectiveKind::BlockKills:
    case ObjectiveKind::SlayAll:
    case ObjectiveKind::Kills: return Slots(prediction, end);
    case ObjectiveKind::Multikill: return LargestRoom(prediction, end);
    // Trap and element targets are recounted only when an end block is left out; otherwise they
    // stay as picked.
    case ObjectiveKind::TrapKills: return end < 0 ? pick.Target : StagePredictor::TrapsNearEnemies(prediction, end);
    case ObjectiveKind::ElementKills:
      return end < 0 ? pick.Target : ElementSourcesLeft(prediction, pick.Element, pick.Target);
    default: return pick.Target;
  }
}
}  // namespace

namespace EndTrialOnce {
bool IsDone(const DungeonProgress* progress, StageKey stage) {
  return progress && stage.IsValid() && progress->IsCompleted(stage);
}

bool IsEndBlock(const Layout* layout, const Guid& blockGuid) {
  const PlacedBlock* end = layout ? layout->End() : nullptr;
  return end && blockGuid && end->Guid == blockGuid;
}

std::span<const KeySpot> Keys(const StagePlan* plan, bool done) {
  return plan && !done ? std::span(plan->Keys) : std::span<const KeySpot>();
}
std::span<const KeySpot> Fragments(const StagePlan* plan, bool done) {
  return plan && !done ? std::span(plan->Fragments) : std::span<const KeySpot>();
}

std::set<Guid> SkippedSlots(const PredictedStage& prediction) {
  int end = EndIndex(prediction);
  if (end < 0) return {};
  const std::vector<Guid>& slots = prediction.Blocks[size_t(end)].ActiveSlotGuids;
  return {slots.begin(), slots.end()};
}

PickedObjective Reachable(const PickedObjective& pick, const PredictedStage& prediction, bool done) {
  int end = done ? EndIndex(prediction) : -1;
  // A finished trial without a known end block leaves nothing to subtract, so the objective stays
  // as it is.
  if (!pick || !prediction.Layout || (done && end < 0)) return pick;
  PickedObjective reachable = pick;
  // The target can fall but never rise: with a bound of 14, a target of 20 becomes 14 and one of
  // 10 stays 10.
  reachable.Target = std::min(pick.Target, std::max(Bound(pick, prediction, end), 0));
  return reachable;
}
}  // namespace EndTrialOnce
