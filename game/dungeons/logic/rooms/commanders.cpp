/*
 * Chooses commanders in two steps. SlotIn finds one candidate spawner for a block, among melee
 * spawners outside fixed groups that pass their keep chain. Pick then puts the candidates in an
 * order hashed from the stage seed and takes them up to the cap.
 */
#include "game/dungeons/logic/rooms/commanders.hpp"

#include <algorithm>
#include <utility>

#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"

std::set<Guid> Commanders::Pick(const Layout& layout, const std::vector<bool>& allowsCommander, int stageCap) {
  std::set<Guid> picked;
  std::vector<std::pair<uint64_t, Guid>> order;
  for (size_t i = 0; i < std::min(layout.Blocks.size(), allowsCommander.size()); ++i) {
    if (!allowsCommander[i]) continue;
    const PlacedBlock& placed = layout.Blocks[i];
    if (Guid slot = SlotIn(placed))
      order.emplace_back(Hash64::Of(layout.StageSeed, "commander", placed.TreeAddress), slot);
  }
  // Sorting by hash keeps the cap from favouring blocks that come early in the layout.
  std::ranges::sort(order);
  for (auto& [key, slot] : order) {
    if (int(picked.size()) >= stageCap) break;
    picked.insert(slot);
  }
  return picked;
}

Guid Commanders::SlotIn(const PlacedBlock& placed) {
  if (!placed.Block || !placed.Block->HasBlockScene) return {};
  std::vector<std::string_view> candidates;
  for (const SpawnerSlotMeta& spawner : placed.Block->Spawners)
    if (spawner.SlotType == EnemySlotType::Melee && !spawner.FixedGroup &&
        DungeonRolls::KeepChain(placed.Guid, spawner.KeepChain))
      candidates.push_back(spawner.Guid);
  if (candidates.empty()) return {};
  // Sorted so that the pick depends on the GUIDs and not on the order in which the spawners are
  // listed.
  std::ranges::sort(candidates);
  int index = DungeonRolls::EnemyPick(placed.Guid, "commander", int(candidates.size()));
  return BlockGuids::Scoped(placed.Guid, candidates[size_t(index)]);
}
