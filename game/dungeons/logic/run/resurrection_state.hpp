// Enemies of a room that rise again after they fall, until the room's urn is broken. Each has a numbered slot.
#pragma once
#include <vector>

enum class RiserDeath { Ignored, RisesLater, Laid };

class ResurrectionState {
 public:
  explicit ResurrectionState(int slots);  // throws std::out_of_range below 0

  static int UrnHitPoints(int floor);

  int Slots() const { return int(_slots.size()); }
  bool InRange(int slot) const { return slot >= 0 && slot < Slots(); }
  int RisesOf(int slot) const { return InRange(slot) ? _slots[size_t(slot)].Rises : 0; }
  bool UrnBroken() const { return _urnBroken; }

  RiserDeath RegisterDeath(int slot);
  bool TryRise(int slot);       // called when a rise is due; returns whether it happens
  std::vector<int> BreakUrn();  // returns the slots that it lays to rest; enemies who stand must be killed once more
  std::vector<int> Reload();    // called each time that the room is loaded; returns the slots that have to rise

 private:
  struct Slot {
    int Rises = 0;
    bool Pending = false;   // a rise is due
    bool Fallen = false;    // has died at least once
    bool Standing = false;  // is up again
    bool Laid = false;      // never rises again
  };

  std::vector<Slot> _slots;
  bool _urnBroken = false;
};
