/*
 * Keeps the list of hidden pick-ups that the player has chosen to see, and offers the interaction
 * that fills it. The interactor sets Nearby and UnderFeet; Refresh then drops what is no longer
 * detected and updates the number in the name.
 */
#include "game/items/pickups/loot_filter_hidden_pickups.hpp"

#include <limits>

#include "game/core/collection_extensions.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/player/interaction/player_interactor.hpp"

LootFilterHiddenPickups::LootFilterHiddenPickups(PlayerInteractor& interactor)
    : Entity(&interactor), _interactor(interactor) {}

bool LootFilterHiddenPickups::IsRevealed(Ref<InteractablePickUp> pickUp) const { return Contains(_revealed, pickUp); }

void LootFilterHiddenPickups::Refresh(std::span<const Ref<IInteractable>> detected) {
  // The test for null comes first, so that pick-ups that are gone are dropped too.
  std::erase_if(_revealed, [&](auto pickUp) { return !pickUp || !Contains(detected, Ref<IInteractable>(pickUp)); });
  _count = int64_t(Nearby.size());
}

void LootFilterHiddenPickups::Interact(IInteraction&, PlayerInteractor&) {
  // Takes all of Nearby, not just what is in reach.
  for (auto pickUp : Nearby) AddUnique(_revealed, pickUp);
}

Task<Ptr<Sprite>> LootFilterHiddenPickups::IconProvider() {
  if (UnderFeet.empty() || !UnderFeet.front()) co_return nullptr;
  co_return co_await UnderFeet.front()->IconProvider();
}

Transform& LootFilterHiddenPickups::transform() const { return _interactor.Tf(); }
int LootFilterHiddenPickups::SortingOrder() const { return std::numeric_limits<int>::max(); }
