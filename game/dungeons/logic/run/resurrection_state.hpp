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
  bool TryRise(int slot);       // asked when a rise is due: whether it may happen
  std::vector<int> BreakUrn();  // the slots that this lays to rest; those who stand fall once more
  std::vector<int> Reload();    // after the room was set up anew: the slots that have to rise again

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
