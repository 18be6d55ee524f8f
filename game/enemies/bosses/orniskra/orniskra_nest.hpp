// The Orniskra's nest: whoever lays the ritual bell into it calls the bird.
#pragma once
#include "game/player/interaction/interactable.hpp"
#include "game/player/interaction/needs_hero_animations_nearby.hpp"
#include "game/world/saved_flag.hpp"

class AsyncObjectSpawner;
class BossAreaTrigger;
class ItemData;

// The bell stays there, so after a reload the bird is back, unless it was killed. One boss area lies round the nest,
// the other moves with the bird.
class OrniskraNestIntractable : public SingleInteractable, public SavedFlag, public INeedsHeroAnimationsNearby {
 public:
  bool CanInteract() const override { return _canInteract && !Flag(); }
  void Interact(IInteraction& interaction, PlayerInteractor& interactor) override;
  std::string_view HeroAnimationLabel() const override { return "interactions-carry"; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void OnSpawned(SceneObject& bird);
  Task<> BeOfferedAgain();  // after a moment
  Task<> OfferBell(Ref<PlayerInteractor> interactor);
  Task<Ptr<IInventoryItem>> ChooseBell();
  Task<> PlaceAnimation(Ref<PlayerInteractor> interactor);
  void PlaceBell(const IInventoryItem& bell);
  void CallBird();

  Ptr<ItemData> _bell;
  Ref<SceneObject> _bellObject;
  Ref<Transform> _orniskraAppearPosition;
  Ref<AsyncObjectSpawner> _orniskraSpawner;
  Ref<BossAreaTrigger> _bossTrigger, _bossTriggerMoving;
  bool _canInteract = true;
};
