// Vaults, secret rooms and the like, swapped into a tree once it has grown. They draw from a stream of their own, so
// that their draws change nothing else in the layout.
#pragma once
#include <cstdint>
#include <vector>

#include "game/dungeons/logic/layout/layout_tree.hpp"
#include "game/dungeons/logic/split_mix64.hpp"

class SpecialRooms {
 public:
  explicit SpecialRooms(uint64_t stageSeed);

  // Decides by this chance whether the layout gets a room. If so, `PlaceIn` places one of its copies, if one fits.
  void Roll(double chance, BlockTemplates copies);
  void PlaceIn(LayoutTree& tree);

 private:
  void ReplaceDeadEnd(LayoutTree& tree, const BlockTemplates& copies);
  void ReplaceWalkThrough(LayoutTree& tree, const BlockTemplates& copies);

  SplitMix64 _random;
  std::vector<BlockTemplates> _wanted;
};
