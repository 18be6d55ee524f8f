// Puts what a stage's objectives need into its slots: relics, shrines, inscriptions with their lore.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "game/dungeons/logic/plan/day_plan.hpp"
#include "game/dungeons/logic/plan/objective_slots.hpp"
#include "game/dungeons/logic/plan/picked_objective.hpp"

namespace ObjectiveSlotPlacement {
// Lays out the stage anew, each time it is entered; without objectives it stays empty.
void Apply(StagePlan& plan, const StageObjectives* objectives, int loreLineCount);

std::vector<KeySpot> Taken(const StagePlan& plan);  // by keys and fragments

// These give fewer spots than asked for when the layout has no more.
std::vector<KeySpot> Relics(const Layout& layout, std::span<const KeySpot> taken, int count, uint64_t stageSeed);
std::vector<KeySpot> Shrines(const Layout& layout, int count, uint64_t stageSeed);
std::vector<KeySpot> Inscriptions(const Layout& layout, int count, uint64_t stageSeed);

// A lore line for each inscription. They only repeat when there are no more.
std::vector<int> LoreLines(std::span<const KeySpot> inscriptions, uint64_t stageSeed, int lineCount);
}  // namespace ObjectiveSlotPlacement
