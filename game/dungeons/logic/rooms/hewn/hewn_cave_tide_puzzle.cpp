/*
 * Gives each wheel a number from a rolled permutation; the wheels must be turned in the order of
 * these numbers, and the water level follows the progress.
 */
#include "game/dungeons/logic/rooms/hewn/hewn_cave_tide_puzzle.hpp"

#include <algorithm>
#include <numeric>

#include "game/dungeons/logic/dungeon_rolls.hpp"

namespace {
// Returns a permutation of 1 to `count`. `unit`, from 0 to 1, is its position among all of them in lexicographic order.
std::vector<int> Permutation(int count, double unit) {
  // Below 1, so that the rank stays under the number of orders and `next` within `left`.
  constexpr double last = 0.999999;
  int orders = 1;
  for (int i = 2; i <= count; ++i) orders *= i;
  int rank = int(std::clamp(unit, 0., last) * orders);

  // Without the 0 this line would declare a function.
  std::vector<int> left(size_t(count), 0), order;
  std::iota(left.begin(), left.end(), 1);
  for (; count > 0; --count) {
    orders /= count;
    // Each digit of the rank picks from the numbers left: for 3 wheels and unit 0.5 the rank is 3
    // of 6, which picks 2, then 3, then 1.
    const auto next = left.begin() + rank / orders;
    rank %= orders;
    order.push_back(*next);
    left.erase(next);
  }
  return order;
}
}  // namespace

HewnCaveTidePuzzle HewnCaveTidePuzzle::Roll(const Guid& block, std::string_view key, int floor) {
  return HewnCaveTidePuzzle(floor, block ? DungeonRolls::Unit(block, key, Purpose) : 0);
}

HewnCaveTidePuzzle::HewnCaveTidePuzzle(int floor, double unit) : _prongs(Permutation(WheelsFor(floor), unit)) {}

float HewnCaveTidePuzzle::LevelAt(int progress, int wheels) {
  return TopLevel - TotalDrop * float(std::clamp(progress, 0, wheels)) / float(std::max(wheels, 1));
}

int HewnCaveTidePuzzle::NextWheel() const {
  const auto next = std::ranges::find(_prongs, _progress + 1);
  return next == _prongs.end() ? -1 : int(next - _prongs.begin());
}

TideTurn HewnCaveTidePuzzle::Turn(int wheel) {
  if (!Has(wheel) || IsTurned(wheel)) return TideTurn::Ignored;
  if (wheel != NextWheel()) {
    // With numbers 2, 3, 1 the wheel at index 2 comes first. Turning index 1 next is wrong, and
    // makes index 2 due again.
    _progress = std::max(_progress - 1, 0);
    return TideTurn::Surge;
  }
  ++_progress;
  return IsSolved() ? TideTurn::Opened : TideTurn::Lowered;
}
