// An item that lies on the ground for the hero to take.
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/guid.hpp"
#include "game/core/update_manager.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/save/schema/world/object_states.hpp"

class ItemData;
class ItemDataAsInventoryItem;
class ItemDropSet;
class RigidBody;

// It has a definition with a count, or an item that was rolled already. With a GUID it remembers that it was taken.
class InteractablePickUp : public SingleInteractable, public IUpdate {
 public:
  Event<> Interacting, Interacted;  // before it is taken, and after the hero has got it

  void Initialize(Ptr<::ItemData> item);
  void Initialize(Ptr<ItemDataAsInventoryItem> item);
  InteractablePickUp& WithSource(std::string_view kind, std::string_view detail);  // see ItemSource

  Ptr<::ItemData> ItemData() const { return _item; }
  Ptr<ItemDataAsInventoryItem> Item() const { return _invItem; }
  Ptr<::ItemData> Definition() const;  // of whichever of the two it has
  int Count() const { return _count; }
  bool IsRareItem() const { return _isRareItem; }  // valuable or for a quest: never hidden, nor lost in an abyss

  bool IsIncludedInFilters();  // false while the player's loot filter hides it
  void ReturnToPlayerPosition();

  bool CanInteract() const override { return _canInteract && Enabled(); }
  void SetCanInteract(bool canInteract) { _canInteract = canInteract; }
  void Interact(IInteraction& interaction, PlayerInteractor& interactor) override;
  LocString Name() const override;
  Task<Ptr<Sprite>> IconProvider() override;
  Ref<ItemStyle> Style() const override;

  float TickRate() const override { return 1; }
  void OnUpdate() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  void Appraise(Ptr<::ItemData> item);
  bool IsRefusedByFullInventory();
  ObjectStates<>& TakenStates() const;

  Guid _guid;
  bool _persistent = false;  // if false, it is back after every respawn, even after a rest
  Ptr<::ItemData> _item;
  int _count = 0;
  std::optional<float> _durability;  // of a piece made from `_item`; by default a random one
  Ptr<ItemDropSet> _dropSet;         // chooses the item of this place
  Ptr<ItemDataAsInventoryItem> _invItem;
  std::optional<LocString> _composedName;  // such as a schema's, with what it makes
  bool _canInteract = true, _isRareItem = false;
  Ref<RigidBody> _body;
  std::string _sourceKind, _sourceDetail;
};
