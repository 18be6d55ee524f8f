// One place on the hero where an item is worn: it keeps the slot of the save, the item and its model in step.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/completion_source.hpp"
#include "engine/math/quaternion.hpp"
#include "game/core/activation_stack.hpp"
#include "game/items/equipment/i_equipment.hpp"
#include "game/save/schema/items/inventory.hpp"

class PlayerEquipment;
class SceneObject;
class StoreItemAsInventoryItem;
class WeaponData;

// Known as PlayerEquipment::Slot, and a part of it.
class PlayerEquipmentSlot : public Entity, public IEquipmentSlot {
 public:
  using SpawnPointProvider = Callback<Ref<Transform>(PlayerEquipmentSlot&)>;

  PlayerEquipmentSlot(std::string name, PlayerEquipment& playerEquipment, EquipmentSlot& slot,
                      SpawnPointProvider spawnPointProvider, SpawnPointProvider inactiveSpawnPointProvider = nullptr,
                      bool trackAfterCloth = false);
  void Dispose();  // stops listening; item and model stay

  const std::string Name;
  ActivationStack Deactivator;  // while it is on, the item is stowed and out of use
  ActivationStack Hider;        // while it is on, the model isn't seen

  Event<> ActiveSelfChanged;
  Event<PlayerEquipmentSlot&> ItemContentChanged;             // its modifiers, experience or seals
  Event<Ref<EquipmentData>, Ref<EquipmentData>> DataChanged;  // the old one and the new, before there is a model

  bool IsActive() const override { return !Deactivator.IsActive() && ActiveSelf(); }
  Ref<Equipment> Instance() const override { return _instance; }
  Ref<EquipmentData> Data() const override { return _data; }
  Ptr<IInventoryItem> Item() const override { return _item; }
  Ref<WeaponData> HeldWeaponData() const;  // Data, if that is a weapon's

  EquipmentSlot& InventorySlot() const { return *_inventorySlot; }
  bool ActiveSelf() const { return _unsavedActive.value_or(_inventorySlot->IsActive); }  // its set is the chosen one
  void SetActiveSelf(bool active);
  void StopSavingActiveSelf() { _unsavedActive = ActiveSelf(); }  // for a hero who is only shown
  bool IsShieldThrown() const { return Hider.Contains("shield-throw"); }

  bool IsRestoringSaved() const { return _isRestoringSaved; }
  Task<bool> WhenInitialized() const { return _initCompleter.Task(); }  // whether the save had an item here

  void Equip(Ptr<IInventoryItem> inventoryItem);  // none empties the slot
  void ReduceDurability(float scaler = 1);        // for one use

  // How its stow point is turned against the body while the hero stands, if that is one for shields.
  std::optional<Quat> TryGetStandingInactiveRotation();

 private:
  void OnRecordChanged();
  void OnActiveSelfChanged();
  void OnDurabilityChanged(const ObservablePropertyChangedEventArgs<float>& change);
  Task<> EquipRecordedItem();
  Task<> EquipAsync(Ptr<IInventoryItem> item, bool isOwnView);
  void SetItem(Ptr<IInventoryItem> item, bool isOwnView);
  void WriteRecord();
  void WatchContent();
  void RaiseContentChanged();

  void SpawnModel(const SceneObject& model);
  void DestroyModel();
  void ShowModel();
  void Reanchor();
  Ref<Transform> SpawnPoint();

  PlayerEquipment& _playerEquipment;
  const Ptr<EquipmentSlot> _inventorySlot;
  const SpawnPointProvider _spawnPointProvider, _inactiveSpawnPointProvider;
  const bool _trackAfterCloth;

  Ptr<IInventoryItem> _item;
  Ptr<StoreItemAsInventoryItem> _ownItem;  // the view that the slot made itself, if `_item` is that
  Ref<EquipmentData> _data;
  Ref<SceneObject> _model;
  Ref<Equipment> _instance;  // on the model, unless that is only to be looked at
  int _equipsBegun = 0;      // of two that overlap the later counts
  std::optional<bool> _unsavedActive;
  bool _isRestoringSaved = false, _skipSlotChangedEvent = false;
  CompletionSource<bool> _initCompleter{this};
  Subscription _recordWatch, _activeWatch, _durabilityWatch;
  std::vector<Subscription> _contentWatches;
};
