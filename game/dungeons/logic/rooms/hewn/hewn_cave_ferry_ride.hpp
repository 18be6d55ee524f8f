// How far a ferry has come: from a pier over one or two islets, whose locks hold its rope, to the far landing.
#pragma once
#include <span>
#include <vector>

// Its stops are counted along the ride, from 0. Each names one of the four places of the room.
class HewnCaveFerryRide {
 public:
  static constexpr int Pier = 0, Islet1 = 1, Islet2 = 2, Landing = 3;
  static constexpr float PullSpeed = 2, FetchSpeed = 3;  // metres a second
  static constexpr float WinchReach = 2;

  explicit HewnCaveFerryRide(int floor);

  std::span<const int> Stops() const { return _stops; }
  int IndexOf(int place) const;  // the stop at this place; -1 if the ride has none there
  int Last() const { return int(_stops.size()) - 1; }
  int At() const { return _at; }            // the stop where the ferry last arrived
  int Reached() const { return _reached; }  // the farthest stop where it has arrived
  bool IsDone() const { return _reached == Last(); }

  bool CanDepart() const;
  bool IsLocked(int index) const { return IsIslet(index) && !_freed[size_t(index)]; }
  bool CanFree(int index) const { return IsLocked(index) && index <= _reached; }
  bool CanReturnTo(int index) const { return index >= 0 && index <= _reached && index != _at; }
  bool ShouldFetch(int heroStop, bool mooredThere, bool heroAboard, bool moving, int boardersAboard) const;

  bool Free(int index);
  void FreeAll() { _freed.assign(_stops.size(), true); }
  void Arrive(int index);

  static constexpr int LegsFor(int floor) { return floor > 4 ? 3 : 2; }
  static constexpr int BoardersPerLeg(int floor) { return floor < 5 ? 1 : 2; }
  // The share of the leg at which this boarder comes: all within the leg's middle half.
  static constexpr float BoardingAt(int number, int boarders) {
    return float(number + 1) * 0.5f / float(boarders + 1) + 0.25f;
  }
  static constexpr bool KeepsPulling(float distanceToWinch, int boardersAboard, bool alive) {
    return distanceToWinch <= WinchReach && boardersAboard == 0 && alive;
  }

 private:
  bool IsIslet(int index) const { return index > 0 && index < Last(); }

  std::span<const int> _stops;
  std::vector<bool> _freed;
  int _at = 0, _reached = 0;
};
