#include "game/dungeons/logic/plan/end_trial_once.hpp"

#include <algorithm>

#include "game/dungeons/logic/plan/stage_predictor.hpp"
#include "game/dungeons/logic/week/dungeon_progress.hpp"

namespace {
// -1 without one.
int EndIndex(const PredictedStage& prediction) {
  int end = prediction.Layout ? prediction.Layout->EndIndex : -1;
  return end < int(prediction.Blocks.size()) ? end : -1;
}

int SlotsLeft(const PredictedStage& prediction) {
  std::set<Guid> skipped = EndTrialOnce::SkippedSlots(prediction);
  return int(std::ranges::count_if(prediction.SlotSet, [&](const Guid& slot) { return !skipped.contains(slot); }));
}

int LargestRoomLeft(const PredictedStage& prediction) {
  int end = EndIndex(prediction), largest = 0;
  for (int i = 0; i < int(prediction.Blocks.size()); ++i)
    if (i != end) largest = std::max(largest, int(prediction.Blocks[size_t(i)].ActiveSlotGuids.size()));
  return largest;
}

// How many kills with the element can be asked for: as many as wanted where a source works again and again.
int ElementSourcesLeft(const PredictedStage& prediction, DungeonElement wanted, int target) {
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
      if (trap.Repeatable) return target;
      ++count;
    }
  }
  return count;
}

// The most that the stage offers without its end block.
int Bound(const PickedObjective& pick, const PredictedStage& prediction) {
  switch (pick.Kind) {
    case ObjectiveKind::KillStreak:
    case ObjectiveKind::BlockKills:
    case ObjectiveKind::SlayAll:
    case ObjectiveKind::Kills: return SlotsLeft(prediction);
    case ObjectiveKind::TrapKills: return StagePredictor::TrapsNearEnemies(prediction, EndIndex(prediction));
    case ObjectiveKind::ElementKills: return ElementSourcesLeft(prediction, pick.Element, pick.Target);
    case ObjectiveKind::Multikill: return LargestRoomLeft(prediction);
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

PickedObjective Reachable(const PickedObjective& pick, const PredictedStage& prediction) {
  PickedObjective reachable = pick;
  if (pick && EndIndex(prediction) >= 0) reachable.Target = std::min(pick.Target, std::max(Bound(pick, prediction), 0));
  return reachable;
}
}  // namespace EndTrialOnce
