// Puts what a stage's objectives need into its slots: relics, shrines, inscriptions with their lore.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "game/dungeons/logic/plan/day_plan.hpp"
#include "game/dungeons/logic/plan/objective_slots.hpp"
#include "game/dungeons/logic/plan/picked_objective.hpp"

namespace ObjectiveSlotPlacement {
// Replaces the plan's relics, shrines, inscriptions and lore lines. Without objectives there are none.
void Apply(StagePlan& plan, const StageObjectives* objectives, int loreLineCount);

std::vector<KeySpot> Taken(const StagePlan& plan);  // the spots of keys and fragments

// These return fewer than `count` spots if the layout has no more.
std::vector<KeySpot> Relics(const Layout& layout, std::span<const KeySpot> taken, int count, uint64_t stageSeed);
std::vector<KeySpot> Shrines(const Layout& layout, int count, uint64_t stageSeed);
std::vector<KeySpot> Inscriptions(const Layout& layout, int count, uint64_t stageSeed);

// Returns a lore line for each inscription. Lines only repeat once all of them have been used.
std::vector<int> LoreLines(std::span<const KeySpot> inscriptions, uint64_t stageSeed, int lineCount);
}  // namespace ObjectiveSlotPlacement
