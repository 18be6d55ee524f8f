/*
 * Decides once per stage which special rooms it wants, then puts them into each finished tree by
 * exchanging blocks already there. All rolls must come before the first placement. Both use one
 * random stream, which runs on from tree to tree, so the order of calls affects the result. A room
 * that finds no place is left out without an error.
 */
#include "game/dungeons/logic/layout/special_rooms.hpp"

#include <algorithm>

#include "game/dungeons/logic/dungeon_seeds.hpp"

namespace {
std::vector<int> NodesOf(const LayoutTree& tree, BlockRole role) {
  std::vector<int> nodes;
  for (int i = 0; i < tree.Size(); ++i)
    if (tree[i].Role == role) nodes.push_back(i);
  return nodes;
}

BlockRole SpecialRoleOf(const BlockMetadata& block) {
  bool special =
      block.Role == BlockRole::Vault || block.Role == BlockRole::Secret || block.Role == BlockRole::Resurrection;
  // Other roles become dead ends, so such a block can still be replaced by a later special room
  // and counts as a dead-end repeat.
  return special ? block.Role : BlockRole::DeadEnd;
}

bool HaveSameShape(const BlockMetadata& a, const BlockMetadata& b) {
  auto sameOpening = [](const LayoutConnector& one, const LayoutConnector& other) {
    return one.Position == other.Position && one.Facing == other.Facing && one.Flags == other.Flags;
  };
  // Connectors are compared in order, because the tree refers to them by index and a swap keeps
  // those indices.
  return std::ranges::equal(a.Connectors, b.Connectors, sameOpening) && a.Boxes == b.Boxes &&
         a.SpacerBoxes == b.SpacerBoxes;
}

// Returns the first other block with exactly the same shape, or null.
const BlockTemplate* TwinOf(const BlockMetadata& placed, const BlockTemplates& copies) {
  auto twin = std::ranges::find_if(copies, [&](const BlockTemplate* copy) {
    return copy->Block->PrefabGuid != placed.PrefabGuid && HaveSameShape(*copy->Block, placed);
  });
  return twin == copies.end() ? nullptr : *twin;
}
}  // namespace

SpecialRooms::SpecialRooms(uint64_t stageSeed) : _random(DungeonSeeds::Stream(stageSeed, "special-rooms")) {}

void SpecialRooms::Roll(double chance, BlockTemplates copies) {
  // The chance is rolled before the list is checked, so an empty list doesn't shift the rolls that
  // follow.
  if (_random.Chance(chance) && !copies.empty()) _wanted.push_back(std::move(copies));
}

void SpecialRooms::PlaceIn(LayoutTree& tree) {
  for (const auto& copies : _wanted) {
    bool isDeadEnd =
        std::ranges::all_of(copies, [](const BlockTemplate* copy) { return copy->Block->Connectors.size() == 1; });
    if (isDeadEnd)
      ReplaceDeadEnd(tree, copies);
    else
      ReplaceWalkThrough(tree, copies);
  }
}

void SpecialRooms::ReplaceDeadEnd(LayoutTree& tree, const BlockTemplates& copies) {
  for (int node : _random.OrderBy(NodesOf(tree, BlockRole::DeadEnd)))
    for (const BlockTemplate* copy : _random.OrderBy(copies))
      if (tree.TryReplaceLeaf(node, *copy, SpecialRoleOf(*copy->Block))) return;
}

void SpecialRooms::ReplaceWalkThrough(LayoutTree& tree, const BlockTemplates& copies) {
  std::vector<int> nodes = NodesOf(tree, BlockRole::WalkThrough);
  // Keeps only rooms with a twin, so the lookup after the shuffle can't return null: the order of
  // the copies changes which twin is found, not whether there is one.
  std::erase_if(nodes, [&](int node) { return !TwinOf(*tree[node].Template->Block, copies); });
  if (nodes.empty()) return;
  int node = _random.OrderBy(nodes).front();
  // A swap keeps the node's position, children and walk-through role, so no new overlap test is
  // needed.
  tree.Swap(node, *TwinOf(*tree[node].Template->Block, _random.OrderBy(copies)));
}
