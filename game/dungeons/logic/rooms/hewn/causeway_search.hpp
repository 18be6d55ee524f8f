// Whether the hero can push and pull one block of the causeway into a bay while the others lie still.
#pragma once
#include <span>
#include <vector>

#include "game/dungeons/logic/rooms/crate_puzzle.hpp"

class CausewaySearch {
 public:
  // The bays before this one are filled. `others`, the blocks that lie still, must outlive the search.
  CausewaySearch(int bay, std::span<const CrateCell> others) : _bay(bay), _others(others) {}

  bool Reaches(CrateCell start) const;  // whether a block that lies at `start` can get into the bay

 private:
  using Cells = std::vector<CrateCell>;

  bool Floor(CrateCell cell) const;
  bool IsFree(CrateCell cell) const;  // floor on which none of `others` lies
  bool IsSeat(CrateCell block) const;
  bool BlockFits(CrateCell block) const;
  Cells PlayerCells(CrateCell block) const;  // where the hero can walk to from the entrance
  bool CanMove(CrateCell block, CrateCell step, const Cells& player) const;

  int _bay;
  std::span<const CrateCell> _others;
};
