// The contract of everything that the hero can use: chests, levers, people, things on the ground.
#pragma once
#include <span>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class ActivationStack;
class IInteractable;
class ItemStyle;
class PlayerInteractor;
class Sprite;

// One entry of the list that the player chooses from.
class IInteraction {
 public:
  virtual ~IInteraction() = default;

  virtual Ref<IInteractable> Interactable() = 0;
  virtual LocString Name() const;            // by default "Interact"
  virtual Task<Ptr<Sprite>> IconProvider();  // by default a tapping finger; may return null
  virtual Ref<ItemStyle> Style() const { return nullptr; }
  virtual int SortingOrder() const { return 0; }  // smaller ones come first
};

// The hero finds it through any collider on its object or below, even a trigger. If it has a child called "reach",
// solid colliders below its object no longer count.
class IInteractable {
 public:
  virtual ~IInteractable() = default;

  // Raise it when the name or icon of an entry changes. The interactor notices added and removed entries by itself.
  Event<IInteractable&> InteractionsChanges;

  virtual bool CanInteract() const = 0;  // if false, it is still notified when the hero comes and goes
  virtual Transform& transform() const;  // what its markers follow; by default the component's own
  virtual std::span<const Ref<IInteraction>> Interactions() = 0;
  virtual void Interact(IInteraction& interaction, PlayerInteractor& interactor) = 0;
};

// The base of the many components that offer just one thing.
class SingleInteractable : public Component, public IInteractable, public IInteraction {
 public:
  Ref<IInteractable> Interactable() final { return this; }
  std::span<const Ref<IInteraction>> Interactions() override { return {&_itself, 1}; }

 private:
  Ref<IInteraction> _itself = this;
};

// For interactables that want to know when the hero comes within a few metres, and when he has left.
class IInteractableNotifyDetected {
 public:
  virtual ~IInteractableNotifyDetected() = default;
  virtual void Detected(PlayerInteractor& playerInteractor) = 0;
};
class IInteractableNotifyLost {
 public:
  virtual ~IInteractableNotifyLost() = default;
  virtual void Lost(PlayerInteractor& playerInteractor) = 0;
};

// An interactable that other code can switch off, each caller under its own key.
class IInteractableDisabler {
 public:
  virtual ~IInteractableDisabler() = default;
  virtual ActivationStack& Disabler() = 0;
};
