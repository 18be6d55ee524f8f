/*
 * Derives the main path, the lowest point, the hash and the arrival passage from a layout's block
 * list, without changing it.
 */
#include "game/dungeons/logic/layout/layout.hpp"

#include <algorithm>
#include <optional>

#include "game/dungeons/logic/hash64.hpp"

std::vector<int> Layout::MainPath() const {
  std::vector<int> path;
  // Follows the parents from the far end back to the start, hence the reversal below. Without an
  // exit or end block the path is empty.
  for (int i = ExitIndex >= 0 ? ExitIndex : EndIndex; i >= 0; i = Blocks[size_t(i)].ParentIndex) path.push_back(i);
  std::ranges::reverse(path);
  return path;
}

int Layout::LowestPointMm() const {
  // Starting from 0 instead would give a wrong answer for a layout that lies wholly above 0.
  std::optional<int> lowest;
  for (const PlacedBlock& placed : Blocks) {
    if (!placed.Block) continue;
    for (const LayoutBox& box : placed.Block->Boxes) {
      int bottom = (placed.Offset + box.Min).Y;
      lowest = std::min(lowest.value_or(bottom), bottom);
    }
  }
  return lowest.value_or(0);
}

// Block order counts, and `layout.Hash` isn't read, so this can run before that field is set.
uint64_t LayoutHash::Of(const Layout& layout) {
  Hash64::Parts parts;
  parts.Add(layout.StageSeed);
  for (const PlacedBlock& placed : layout.Blocks)
    parts.Add(placed.PrefabGuid())
        .Add(placed.Offset.X)
        .Add(placed.Offset.Y)
        .Add(placed.Offset.Z)
        .Add(placed.TreeAddress);
  return parts.Hash();
}

StagePassage StagePassages::ArrivalAfter(const Layout* stageBefore) {
  const PlacedBlock* exit = stageBefore ? stageBefore->Exit() : nullptr;
  return exit && exit->Block ? exit->Block->Passage : StagePassage::Door;
}
