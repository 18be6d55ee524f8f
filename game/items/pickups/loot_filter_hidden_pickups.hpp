// The way back to what the loot filter hides: one entry among the hero's interactions that shows all of it nearby.
#pragma once
#include <span>
#include <vector>

#include "game/player/interaction/interactable.hpp"

class InteractablePickUp;

// A part of the interactor.
class LootFilterHiddenPickups : public Entity, public IInteractable, public IInteraction {
 public:
  using PickUps = std::vector<Ref<InteractablePickUp>>;  // each once

  explicit LootFilterHiddenPickups(PlayerInteractor& interactor);

  PickUps Nearby, UnderFeet;  // the interactor fills them in every frame: within sight, and within reach

  bool RevealsAll = false;  // while the hero looks around for loot, the filter hides nothing

  bool IsRevealed(Ref<InteractablePickUp> pickUp) const;
  void Refresh(std::span<const Ref<IInteractable>> detected);  // what the hero has left behind is hidden again

  bool CanInteract() const override { return !UnderFeet.empty(); }
  Transform& transform() const override;
  std::span<const Ref<IInteraction>> Interactions() override { return {&_itself, 1}; }
  void Interact(IInteraction& interaction, PlayerInteractor& interactor) override;

  Ref<IInteractable> Interactable() override { return this; }
  LocString Name() const override { return _name; }
  Task<Ptr<Sprite>> IconProvider() override;
  int SortingOrder() const override;  // the last of all

 private:
  PlayerInteractor& _interactor;
  PickUps _revealed;
  LocInt _count;
  LocString _name{"Master", "loot-filter-hidden", _count};
  Ref<IInteraction> _itself = this;
};
