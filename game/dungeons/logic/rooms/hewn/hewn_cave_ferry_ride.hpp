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
  int IndexOf(int place) const;  // -1: the ride passes it by
  int Last() const { return int(_stops.size()) - 1; }
  int At() const { return _at; }            // where it last arrived
  int Reached() const { return _reached; }  // the farthest of those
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
  // The share of the leg at which one of them comes: all within its middle half.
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
