/*
 * Adds up the walk along the main path, a fixed time for each live enemy slot on it, and the end
 * block's challenge budget.
 */
#include "game/dungeons/logic/plan/par_time.hpp"

#include <algorithm>

#include "engine/math/scalar.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"

int ParTime::Compute(const Layout& layout, const PredictionSettings& settings) {
  std::vector<int> path = layout.MainPath();
  double metres = 0;
  int slots = 0;
  for (size_t i = 0; i < path.size(); ++i) {
    const PlacedBlock& placed = layout.Blocks[size_t(path[i])];
    // The exit counts as a fixed length, and its spawners are left out.
    if (placed.Role == BlockRole::Exit) {
      metres += settings.ExitStairsMetres;
      continue;
    }
    if (!placed.Block) continue;
    if (i + 1 < path.size())
      metres +=
          placed.Block->DistanceBetween(placed.EntryConnector, layout.Blocks[size_t(path[i + 1])].ParentConnector);
    if (placed.Block->HasBlockScene)
      slots += int(std::ranges::count_if(placed.Block->Spawners, [&](const SpawnerSlotMeta& spawner) {
        return DungeonRolls::KeepChain(placed.Guid, spawner.KeepChain);
      }));
  }

  // The lower limit prevents division by zero. 90 metres at 4.5 and five slots of 6 seconds make
  // 50.
  double seconds = metres / std::max(settings.WalkSpeedMetresPerSecond, 0.1) + settings.SecondsPerSlot * slots;
  if (const PlacedBlock* end = layout.End(); end && end->Block) {
    auto budget = settings.ChallengeBudgetSeconds.find(end->Block->EndChallenge);
    seconds += budget == settings.ChallengeBudgetSeconds.end() ? end->Block->ChallengeBudgetSeconds : budget->second;
  }
  return CeilToInt(seconds);
}
