/*
 * Reports whether a plate is pressed as the state of a gate lock, and splits the plates of a
 * dungeon block into locks and traps. A locker passes each state change of its plate on as an
 * update of the lock. Initialize puts the lockers in a rolled order, keeps the first ones as locks
 * and takes the gates away from the rest.
 */
#include "game/world/mechanisms/pressure_plate_locks.hpp"

#include <numeric>

#include "engine/data/types.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/props/pressure_plate.hpp"

REGISTER_TYPE(PressurePlateAsGatesLocker);
REGISTER_TYPE(RandomizePressurePlatesTraps);

GatesValidationState PressurePlateAsGatesLocker::State() const {
  return _plate->IsTriggered() ? GatesValidationState::Unlocked : GatesValidationState::Locking;
}

Task<std::optional<PressurePlateAsGatesLocker::ValidationMetaData>> PressurePlateAsGatesLocker::ValidateInternal(
    Ref<PlayerInteractor>) {
  co_return ValidationMetaData{{"Master", "Activate Pressure Plate"}};
}

void PressurePlateAsGatesLocker::OnFirstFrame() {
  GatesInteractionValidatorBase::OnFirstFrame();
  _plate->StateChanged.Add(this, [this](PressurePlate&) { FireUpdatedEvent(); });
}

void PressurePlateAsGatesLocker::Describe(Fields& f) {
  GatesInteractionValidatorBase::Describe(f);
  f("plate", _plate, Fill::Parent);
}

void RandomizePressurePlatesTraps::Initialize(const PlacedDungeonBlock& block) {
  std::vector<int> order(_lockers.size());
  std::iota(order.begin(), order.end(), 0);
  DungeonRolls::PlateOrder(block.BlockGuid, Object().Name, order);

  int safeLeft = _nonTrapsCount;
  for (int index : order) {
    PressurePlateAsGatesLocker& locker = *_lockers[size_t(index)];
    // With five lockers, a count of 3 and the order 4, 1, 0, 2, 3, plates 4, 1 and 0 stay locks,
    // while 2 and 3 become traps.
    const bool isTrap = safeLeft-- <= 0;
    locker.Plate().OpenWhenActivated = isTrap;
    if (isTrap) locker.SetGates(nullptr);
  }
}

void RandomizePressurePlatesTraps::Describe(Fields& f) {
  f("lockers", _lockers, Fill::Child);
  f("nonTrapsCount", _nonTrapsCount);
}
