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

// Known as PlayerEquipment::Slot. A PlayerEquipment makes and owns its slots.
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
  Event<Ref<EquipmentData>, Ref<EquipmentData>> DataChanged;  // old and new data, before the new model is loaded

  bool IsActive() const override { return !Deactivator.IsActive() && ActiveSelf(); }
  Ref<Equipment> Instance() const override { return _instance; }
  Ref<EquipmentData> Data() const override { return _data; }
  Ptr<IInventoryItem> Item() const override { return _item; }
  Ref<WeaponData> HeldWeaponData() const;  // Data() if it is a weapon, otherwise null

  EquipmentSlot& InventorySlot() const { return *_inventorySlot; }
  bool ActiveSelf() const { return _unsavedActive.value_or(_inventorySlot->IsActive); }  // see EquipmentSlot::IsActive
  void SetActiveSelf(bool active);
  void StopSavingActiveSelf() { _unsavedActive = ActiveSelf(); }  // for heroes shown in the menu
  bool IsShieldThrown() const { return Hider.Contains("shield-throw"); }

  bool IsRestoringSaved() const { return _isRestoringSaved; }
  Task<bool> WhenInitialized() const { return _initCompleter.Task(); }  // whether the save had an item here

  void Equip(Ptr<IInventoryItem> inventoryItem);  // null empties the slot
  void ReduceDurability(float scaler = 1);        // for one use

  // The rotation of the item's stow point relative to the hero while he stands. Nullopt unless the point is for
  // shields.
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
  Ptr<StoreItemAsInventoryItem> _ownItem;  // the same as `_item` if the slot itself made it for a saved item
  Ref<EquipmentData> _data;
  Ref<SceneObject> _model;
  Ref<Equipment> _instance;  // a component of the model; null if that is only for show
  int _equipsBegun = 0;      // an equip that had to wait stops if a later one has begun
  std::optional<bool> _unsavedActive;
  bool _isRestoringSaved = false, _skipSlotChangedEvent = false;
  CompletionSource<bool> _initCompleter{this};
  Subscription _recordWatch, _activeWatch, _durabilityWatch;
  std::vector<Subscription> _contentWatches;
};
