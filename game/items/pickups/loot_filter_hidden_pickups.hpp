// An entry among the hero's interactions that reveals all loot nearby which the loot filter hides.
#pragma once
#include <span>
#include <vector>

#include "game/player/interaction/interactable.hpp"

class InteractablePickUp;

// A member of PlayerInteractor.
class LootFilterHiddenPickups : public Entity, public IInteractable, public IInteraction {
 public:
  using PickUps = std::vector<Ref<InteractablePickUp>>;  // without duplicates

  explicit LootFilterHiddenPickups(PlayerInteractor& interactor);

  PickUps Nearby, UnderFeet;  // hidden loot nearby, and in reach; the interactor updates both in every frame

  bool RevealsAll = false;  // while the hero looks around for loot, the filter hides nothing

  bool IsRevealed(Ref<InteractablePickUp> pickUp) const;
  void Refresh(std::span<const Ref<IInteractable>> detected);  // hides revealed loot that isn't detected any more

  bool CanInteract() const override { return !UnderFeet.empty(); }
  Transform& transform() const override;
  std::span<const Ref<IInteraction>> Interactions() override { return {&_itself, 1}; }
  void Interact(IInteraction& interaction, PlayerInteractor& interactor) override;

  Ref<IInteractable> Interactable() override { return this; }
  LocString Name() const override { return _name; }
  Task<Ptr<Sprite>> IconProvider() override;
  int SortingOrder() const override;  // it comes last

 private:
  PlayerInteractor& _interactor;
  PickUps _revealed;
  LocInt _count;
  LocString _name{"Master", "loot-filter-hidden", _count};
  Ref<IInteraction> _itself = this;
};
