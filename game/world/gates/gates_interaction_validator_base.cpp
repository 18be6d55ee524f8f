/*
 * Joins a lock to the things it holds in the first frame, and turns an attempt to use them into a
 * verdict and, if needed, a popup.
 */
#include "game/world/gates/gates_interaction_validator_base.hpp"

#include "engine/data/checker.hpp"
#include "engine/scene/referrers.hpp"
#include "game/world/refusal.hpp"

Task<GatesValidationState> GatesInteractionValidatorBase::Validate(Ref<PlayerInteractor> interactor) {
  const auto metadata = co_await ValidateInternal(interactor);
  // The state decides, not the returned message, because the lock may have opened while
  // ValidateInternal() waited.
  if (State() == GatesValidationState::Unlocked) co_return GatesValidationState::Unlocked;
  if (metadata) ShowLockedPopup(metadata->LockedMessage);
  co_return GatesValidationState::Locking;
}

void GatesInteractionValidatorBase::ShowLockedPopup(const LocString& lockedMessage) {
  Refuse(lockedMessage, Tf().Position());
}

void GatesInteractionValidatorBase::OnFirstFrame() {
  std::vector held{_gates, _chest, _fountain};
  std::erase(held, nullptr);
  // Two things are of the same kind if their class is the same: of two chests and one gate below
  // the object, the first chest and the gate are taken.
  auto kindOf = [](Ref<ILockable> one) { return &one.As<Component>()->Class(); };
  if (held.empty() && _searchInside)
    for (auto found : _searchInside->FindAllBelow<ILockable>())
      if (std::ranges::count(held, kindOf(found), kindOf) == 0) held.push_back(found);
  for (auto one : held) one->InteractionValidators().Add(this);
}

void GatesInteractionValidatorBase::Validate(Checker& check) const {
  const bool holdsOne = _gates || _chest || _fountain || (_searchInside && _searchInside->FindBelow<ILockable>(true));
  // A lock that holds nothing itself is accepted if something refers to it, or outside a scene.
  check.Expect(!Object().InScene() || holdsOne || IsReferredTo(*this), "is a lock that holds nothing");
}

void GatesInteractionValidatorBase::Describe(Fields& f) {
  f("gates", _gates);
  f("chest", _chest);
  f("fountain", _fountain);
  f("searchInside", _searchInside);
}
