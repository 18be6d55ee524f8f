// Nine pressure plates in three rows, some of which must be stepped on in the right order.
#pragma once
#include <string_view>
#include <vector>

#include "engine/core/guid.hpp"

enum class PlatePress { Ignored, Correct, Solved, Wrong };

class PlatePuzzle {
 public:
  static PlatePuzzle Roll(const Guid& blockGuid, std::string_view puzzleGuid, int floor);
  static int LengthFor(int floor) { return floor < 4 ? 3 : floor < 7 ? 4 : 5; }

  // Where a plate lies relative to the object of the DungeonPlatePuzzle, in metres.
  static float PlateX(int plate) { return float((plate % 3 - 1) * 4); }
  static float PlateZ(int plate) { return float((1 - plate / 3) * 4 - 9); }

  const std::vector<int>& Sequence() const { return _sequence; }
  int Needed() const { return int(_sequence.size()); }
  int Done() const { return _done; }  // steps of the sequence in this try
  int Mistakes() const { return _mistakes; }
  bool IsSolved() const { return _done >= Needed(); }
  bool IsStepDone(int step) const { return step < _done; }
  bool IsPlateDone(int plate) const;

  PlatePress Press(int plate);  // a wrong plate restarts the sequence; one that is done already is ignored
  void Solve() { _done = Needed(); }

 private:
  std::vector<int> _sequence;
  int _done = 0;
  int _mistakes = 0;
};
