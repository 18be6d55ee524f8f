/*
 * Chooses the spots for a stage's keys or fragments, depending on the challenge of its end block.
 * Both kinds go through Scatter, which collects one guarded chest per suitable block, shuffles the
 * blocks off and on the main path separately and cuts the joined list to the wanted number.
 */
#include "game/dungeons/logic/plan/key_placement.hpp"

#include <algorithm>

#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/dungeon_seeds.hpp"

namespace {
bool EndsWith(const Layout& layout, std::string_view challenge) {
  const PlacedBlock* end = layout.End();
  return end && end->Block && end->Block->EndChallenge == challenge;
}

constexpr int One[] = {0}, Two[] = {1, 4}, Three[] = {0, 2, 3}, Four[] = {1, 2, 3, 4}, Five[] = {0, 1, 2, 3, 4};
// Indexed by the number of fragments: two fragments use sockets 1 and 4, none gives an empty span.
constexpr std::span<const int> SocketSets[] = {{}, One, Two, Three, Four, Five};
}  // namespace

bool KeyPlacement::NeedsKeys(const Layout& layout) { return EndsWith(layout, "Keys"); }
int KeyPlacement::Wanted(int stageKeys) { return std::clamp(stageKeys, 1, 3); }

std::vector<KeySpot> KeyPlacement::Place(const Layout& layout, int stageKeys, uint64_t stageSeed) {
  if (!NeedsKeys(layout)) return {};
  return Scatter(layout, Wanted(stageKeys), stageSeed, "keys");
}

std::vector<KeySpot> KeyPlacement::Scatter(const Layout& layout, int wanted, uint64_t stageSeed,
                                           std::string_view purpose) {
  std::vector<KeySpot> offPath, onPath;
  for (const PlacedBlock& placed : layout.Blocks) {
    // This check must come before SpotOf, which uses the block pointer without testing it.
    if (!CanHoldKey(placed)) continue;
    std::string_view spot = SpotOf(placed);
    if (!spot.empty())
      (placed.IsOnMainPath ? onPath : offPath).push_back({placed.Index, placed.Guid, std::string(spot)});
  }

  // The purpose is part of the seeding, and both shuffles share this stream, so swapping them
  // could change the spots for a given seed.
  SplitMix64 stream = DungeonSeeds::Stream(stageSeed, purpose);
  std::vector<KeySpot> spots = stream.OrderBy(offPath);
  std::ranges::move(stream.OrderBy(onPath), std::back_inserter(spots));
  // Cutting after joining favours side rooms: with 3 wanted, 2 spots off the path and 4 on it,
  // both side spots and one other remain.
  if (spots.size() > size_t(wanted)) spots.resize(size_t(wanted));
  return spots;
}

bool KeyPlacement::CanHoldKey(const PlacedBlock& placed) {
  return placed.Block && !placed.Block->IsCap &&
         (placed.Role == BlockRole::WalkThrough || placed.Role == BlockRole::DeadEnd ||
          placed.Role == BlockRole::Vault);
}

std::string_view KeyPlacement::SpotOf(const PlacedBlock& placed) {
  for (const ChestMeta& chest : placed.Block->Chests)
    if (chest.Kind == ChestKind::Guarded && !chest.Guid.empty() &&
        DungeonRolls::KeepChain(placed.Guid, chest.KeepChain))
      return chest.Guid;
  return {};
}

bool FragmentPlacement::NeedsFragments(const Layout& layout) { return EndsWith(layout, "Fragments"); }
int FragmentPlacement::Wanted(int stageFragments) { return std::clamp(stageFragments, 1, 5); }

std::vector<KeySpot> FragmentPlacement::Place(const Layout& layout, int stageFragments, uint64_t stageSeed) {
  if (!NeedsFragments(layout)) return {};
  return KeyPlacement::Scatter(layout, Wanted(stageFragments), stageSeed, "fragments");
}

// Clamping keeps the index inside the table: 9 fragments give all five sockets, a negative number
// none.
std::span<const int> FragmentPlacement::Sockets(int fragments) { return SocketSets[std::clamp(fragments, 0, 5)]; }
