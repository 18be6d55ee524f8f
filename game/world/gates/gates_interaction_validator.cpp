/*
 * Keeps a list of locks without duplicates and passes on their updates as one event.
 */
#include "game/world/gates/gates_interaction_validator.hpp"

#include "engine/data/types.hpp"
#include "game/core/collection_extensions.hpp"

REGISTER_TYPE(ILockable);

void Locks::Add(Ref<IGatesInteractionValidator> lock) {
  if (!AddUnique(_all, lock)) return;
  lock->Updated.Add(this, &Locks::OnUpdated);
  Changed.Raise();
}

void Locks::Remove(Ref<IGatesInteractionValidator> lock) {
  if (std::erase(_all, lock) == 0) return;
  if (lock) lock->Updated.Remove(this, &Locks::OnUpdated);
  Changed.Raise();
}

int Locks::CountOpen() const {
  // With one lock destroyed, one unlocked and one locking, this gives 2 of 3, so AnyLocking() is
  // true.
  return int(
      std::ranges::count_if(_all, [](auto lock) { return !lock || lock->State() == GatesValidationState::Unlocked; }));
}

Task<bool> Locks::Pass(Ref<PlayerInteractor> interactor) {
  // A copy, because locks may be added or removed while one of them is awaited.
  const auto asked = _all;
  for (auto lock : asked)
    if (lock && co_await lock->Validate(interactor) == GatesValidationState::Locking) co_return false;
  co_return true;
}
