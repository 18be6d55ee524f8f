// Crates that must be pushed onto slots in the floor. Which slots and crates take part is rolled.
#pragma once
#include <array>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/guid.hpp"

// A square of a room's grid, 2.5 metres wide.
struct CrateCell {
  int X = 0, Z = 0;

  float MetresX() const { return float(X) * 2.5f; }
  float MetresZ() const { return float(Z) * 2.5f; }
  std::string ToString() const;  // in metres

  friend constexpr bool operator==(CrateCell, CrateCell) = default;
};

enum class CrateLayoutKind { Crypt, EchoesFoundation };

// The grid of one crate room: where the player comes in, the slots and crates of which some are drawn by chance, and
// blocked cells, through which no crate needs to be pushed.
struct CrateLayout {
  int MinX, MaxX, MinZ, MaxZ;
  CrateCell Entry;
  std::span<const CrateCell> Slots, CrateSpots, Blocked;
  int MoreCratesFromFloor, FewCrates, ManyCrates;

  static const CrateLayout& Of(CrateLayoutKind kind);
  int CountFor(int floor) const { return floor < MoreCratesFromFloor ? FewCrates : ManyCrates; }
};

class CratePuzzle {
 public:
  static constexpr std::array<CrateCell, 4> Directions{{{1, 0}, {-1, 0}, {0, 1}, {0, -1}}};

  // The layout must outlive the puzzle, as those of CrateLayout::Of do.
  static CratePuzzle Roll(const Guid& blockGuid, std::string_view puzzleGuid, int floor, const CrateLayout& layout);

  const CrateLayout& Layout() const { return *_layout; }
  const std::vector<int>& ActiveSlots() const { return _slots; }
  bool IsSlotActive(int slot) const;
  bool IsCrateActive(int crate) const;
  bool IsSlotFilled(int slot) const { return _filledSlots.contains(slot); }
  bool IsCrateUsed(int crate) const { return _usedCrates.contains(crate); }
  int Needed() const { return int(_slots.size()); }
  int Done() const { return int(_filledSlots.size()); }
  bool IsSolved() const { return Done() >= Needed(); }

  bool Fill(int slot, int crate);  // false if the slot takes no crate; `crate` is -1 if it isn't known
  void FillAll();

 private:
  explicit CratePuzzle(const CrateLayout& layout) : _layout(&layout) {}

  const CrateLayout* _layout;
  std::vector<int> _slots, _crates;  // ascending
  std::set<int> _filledSlots, _usedCrates;
};
