/*
 * Tracks the ferry by two stops: where it is and the farthest it has been. Progress, locks and
 * fetching are judged by the farthest stop, so sending the ferry back loses nothing.
 */
#include "game/dungeons/logic/rooms/hewn/hewn_cave_ferry_ride.hpp"

#include <algorithm>

namespace {
using Ride = HewnCaveFerryRide;
constexpr int TwoLegs[]{Ride::Pier, Ride::Islet2, Ride::Landing};
constexpr int ThreeLegs[]{Ride::Pier, Ride::Islet1, Ride::Islet2, Ride::Landing};
}  // namespace

// `_stops` only views the constant arrays above, and must be declared before `_freed`, which takes
// its size. The short ride skips Islet1, so there Islet2 is stop 1.
HewnCaveFerryRide::HewnCaveFerryRide(int floor)
    : _stops(LegsFor(floor) == 3 ? std::span<const int>(ThreeLegs) : TwoLegs), _freed(_stops.size()) {}

int HewnCaveFerryRide::IndexOf(int place) const {
  const auto stop = std::ranges::find(_stops, place);
  return stop == _stops.end() ? -1 : int(stop - _stops.begin());
}

// Can be true even once the ride is done: a hero who was revived on the near side must still come across.
bool HewnCaveFerryRide::CanDepart() const { return _at < Last() && (_at < _reached || !IsLocked(_at)); }

bool HewnCaveFerryRide::ShouldFetch(int heroStop, bool mooredThere, bool heroAboard, bool moving,
                                    int boardersAboard) const {
  const bool isKnown = heroStop >= 0 && heroStop <= _reached;
  return isKnown && !mooredThere && !heroAboard && !moving && boardersAboard == 0;
}

bool HewnCaveFerryRide::Free(int index) {
  if (!CanFree(index)) return false;
  _freed[size_t(index)] = true;
  return true;
}

void HewnCaveFerryRide::Arrive(int index) {
  if (index < 0 || index > Last()) return;
  _at = index;
  // Only ever grows: after Arrive(2) and Arrive(1) it is still 2, so the ferry may leave stop 1
  // again.
  _reached = std::max(_reached, index);
}
