/*
 * Tracks for each slot whether its enemy has fallen, is due to rise, or is laid to rest. A death
 * makes a rise due and TryRise carries it out; once the urn is broken, deaths are final.
 */
#include "game/dungeons/logic/run/resurrection_state.hpp"

#include <stdexcept>
#include <utility>

#include "engine/math/scalar.hpp"
#include "game/dungeons/logic/rooms/turret_plan.hpp"

ResurrectionState::ResurrectionState(int slots) {
  if (slots < 0) throw std::out_of_range("slots");
  _slots.resize(size_t(slots));
}

int ResurrectionState::UrnHitPoints(int floor) { return RoundToInt(TurretPlan::DamageScale(floor) * 60); }

RiserDeath ResurrectionState::RegisterDeath(int slot) {
  if (!InRange(slot)) return RiserDeath::Ignored;
  Slot& riser = _slots[size_t(slot)];
  if (riser.Laid || riser.Pending) return RiserDeath::Ignored;
  riser.Fallen = true;
  riser.Standing = false;
  (_urnBroken ? riser.Laid : riser.Pending) = true;
  return _urnBroken ? RiserDeath::Laid : RiserDeath::RisesLater;
}

bool ResurrectionState::TryRise(int slot) {
  if (!InRange(slot)) return false;
  Slot& riser = _slots[size_t(slot)];
  // Uses up the due rise, so a second call for the same death does nothing.
  if (!std::exchange(riser.Pending, false) || riser.Laid) return false;
  riser.Standing = true;
  riser.Rises++;
  return true;
}

std::vector<int> ResurrectionState::BreakUrn() {
  std::vector<int> laid;
  if (std::exchange(_urnBroken, true)) return laid;
  for (int slot = 0; slot < Slots(); ++slot) {
    Slot& riser = _slots[size_t(slot)];
    riser.Pending = false;
    // If slot 0 never died, slot 1 waits to rise and slot 2 has risen, only slot 1 is laid here;
    // the next death of the others is final.
    if (!riser.Fallen || riser.Standing) continue;
    riser.Laid = true;
    laid.push_back(slot);
  }
  return laid;
}

std::vector<int> ResurrectionState::Reload() {
  std::vector<int> rising;
  for (int slot = 0; slot < Slots(); ++slot) {
    Slot& riser = _slots[size_t(slot)];
    // Enemies that had already risen are due again too, even after the urn is broken, unless they
    // are laid.
    riser.Pending = riser.Fallen && !riser.Laid;
    if (!riser.Pending) continue;
    riser.Standing = false;
    rising.push_back(slot);
  }
  return rising;
}
