// Fixed places that reward the hero, and remember it under their GUIDs: for good, or until the next respawn.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "game/core/ranged_float.hpp"
#include "game/items/reward.hpp"
#include "game/player/interaction/interactable.hpp"

class Health;

// Throws out an item when it is used.
class DropItem : public SingleInteractable {
 public:
  bool CanInteract() const override { return _canInteract; }
  void Interact(IInteraction&, PlayerInteractor&) override { Use().Detach(); }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> Use();

  Guid _guid;
  Ptr<ItemData> _item;
  bool _applyModifiers = true;
  std::optional<float> _durability;  // nullopt: a random one
  bool _canInteract = true;
};

// Throws out coins when it is used.
class DropCurrency : public SingleInteractable {
 public:
  bool CanInteract() const override { return _canInteract; }
  void Interact(IInteraction&, PlayerInteractor&) override;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void SetAvailable(bool available);

  Guid _guid;
  CurrencyAmount _currency;
  Ref<SceneObject> _hide;  // hidden once the coins are thrown out
  bool _canInteract = true;
};

// Bursts into coins when it is killed, and leaves a broken dummy in its place.
class KilledCurrencyRewards : public Component {
 public:
  void DestroyAndReplaceWithDummy();

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void OnKilled();

  Ref<Health> _health;
  Guid _guid;
  bool _persistent = true;
  CurrencyType _currency = CurrencyType::Gold;
  RangedFloat _amount{3, 6};
  Ptr<Template> _killedDummy;
};
