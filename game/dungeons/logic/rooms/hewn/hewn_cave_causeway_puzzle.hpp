// Stone blocks that are pushed into three bays of a river, one behind the other. Each block in its bay is the floor
// over which the next one is pushed.
#pragma once
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "engine/core/guid.hpp"
#include "game/dungeons/logic/rooms/crate_puzzle.hpp"

// Columns count across the yard, rows from its entrance to the river. A block lies on two cells side by side, and its
// position is that of the left cell.
class HewnCaveCausewayPuzzle {
 public:
  static constexpr std::string_view Purpose = "masons-causeway";
  static constexpr float Cell = 2.5f;
  static constexpr int Bays = 3, HardFromFloor = 5;
  static constexpr int MinX = -4, MaxX = 3, YardRows = 4;  // the rows of the bays follow
  static constexpr int LeftLane = -1;                      // the column of a block in its bay

  static constexpr bool HardFor(int floor) { return floor >= HardFromFloor; }
  static std::span<const CrateCell> SpotsFor(bool isHard);
  static constexpr float LaneCentreX() { return 0; }
  static constexpr float BayCentreZ(int bay) { return (float(bay + YardRows) + 0.5f) * Cell; }

  static HewnCaveCausewayPuzzle Roll(const Guid& block, std::string_view key, int floor);
  static HewnCaveCausewayPuzzle Of(bool isHard, std::vector<int> spots);

  bool Hard() const { return _isHard; }
  const std::vector<int>& Spots() const { return _spots; }  // where blocks lie at first
  const std::vector<int>& Order() const { return _order; }  // for each bay the spot from which its block came
  int Filled() const { return int(_order.size()); }
  bool IsSolved() const { return Filled() >= Bays; }
  bool IsUsed(int spot) const;

  bool Sink(int spot);  // into the next bay; false if there is no such block, or no bay
  void SolveAll();

  // Returns an order in which the remaining blocks can be brought into the remaining bays, each from where it lay at
  // first. Nullopt if there is none.
  std::optional<std::vector<int>> Solve() const;
  bool IsSolvable() const { return Solve().has_value(); }

 private:
  HewnCaveCausewayPuzzle(bool isHard, std::vector<int> spots) : _isHard(isHard), _spots(std::move(spots)) {}

  bool _isHard;
  std::vector<int> _spots, _order;
};
