/*
 * Rolls a sequence of plates and follows the player through it, with _done as the cursor that
 * Press moves and the other checks read.
 */
#include "game/dungeons/logic/rooms/plate_puzzle.hpp"

#include <algorithm>
#include <numeric>

#include "game/dungeons/logic/dungeon_rolls.hpp"

namespace {
constexpr int Plates = 9;
}

PlatePuzzle PlatePuzzle::Roll(const Guid& blockGuid, std::string_view puzzleGuid, int floor) {
  SplitMix64 stream = DungeonRolls::Stream(blockGuid, puzzleGuid, "plates");
  PlatePuzzle puzzle;
  puzzle._sequence.resize(Plates);
  std::iota(puzzle._sequence.begin(), puzzle._sequence.end(), 0);
  // All nine are shuffled before the cut, so no plate occurs twice. Press relies on that: it would
  // ignore a repeated plate as done already, and the sequence could not be finished.
  stream.Shuffle(puzzle._sequence);
  puzzle._sequence.resize(size_t(LengthFor(floor)));
  return puzzle;
}

bool PlatePuzzle::IsPlateDone(int plate) const {
  auto done = _sequence.begin() + _done;
  return std::find(_sequence.begin(), done, plate) != done;
}

PlatePress PlatePuzzle::Press(int plate) {
  if (plate < 0 || plate >= Plates || IsSolved() || IsPlateDone(plate)) return PlatePress::Ignored;
  if (plate != _sequence[size_t(_done)]) {
    _done = 0;
    _mistakes++;
    return PlatePress::Wrong;
  }
  _done++;
  return IsSolved() ? PlatePress::Solved : PlatePress::Correct;
}
