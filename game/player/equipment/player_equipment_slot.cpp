/*
 * Keeps the saved record of one slot, the item worn there and its model in step. Equip and changes
 * of the record both end in EquipAsync, which sets the item, loads and spawns its model, writes
 * the item's id back and then tells the listeners. As this can wait for frames or loading, each
 * run takes a number from _equipsBegun and gives up when a later run has raised it. Changes of the
 * active state or the hider don't equip anew; they only move or show the model.
 */
#include "game/player/equipment/player_equipment_slot.hpp"

#include "game/items/equipment/armour_data.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/services/facade.hpp"
#include "game/services/online/remote_config_provider.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"

using Slot = PlayerEquipmentSlot;

namespace {
// The kind of item picks the scaler: an ArmourScaler of 1.5 gives 3 for armour. Data that is
// neither armour nor weapon gets 1, and a shield is tested before ranged weapons.
float WearScalerOf(EquipmentData& data) {
  constexpr float ArmourWearsFaster = 2;
  const EquipmentDurabilityLoss loss =
      Facade::RemoteConfigProvider ? Facade::RemoteConfigProvider->EquipmentDurabilityLoss : EquipmentDurabilityLoss();
  if (As<ArmourData>(&data)) return ArmourWearsFaster * loss.ArmourScaler;
  const auto* weapon = As<WeaponData>(&data);
  if (!weapon) return 1;
  return weapon->IsShield() ? loss.ShieldScaler : weapon->IsRanged() ? loss.RangedWeaponScaler : loss.MeleeWeaponScaler;
}
}  // namespace

Slot::PlayerEquipmentSlot(std::string name, PlayerEquipment& playerEquipment, EquipmentSlot& slot,
                          SpawnPointProvider spawnPointProvider, SpawnPointProvider inactiveSpawnPointProvider,
                          bool trackAfterCloth)
    : Entity(&playerEquipment),
      Name(std::move(name)),
      _playerEquipment(playerEquipment),
      _inventorySlot(&slot),
      _spawnPointProvider(std::move(spawnPointProvider)),
      _inactiveSpawnPointProvider(std::move(inactiveSpawnPointProvider)),
      _trackAfterCloth(trackAfterCloth) {
  _recordWatch = slot.GetSlotAt(0).ValueChanged.Subscribe(this, [this](auto&) { OnRecordChanged(); });
  // Set before any waiting, so that IsRestoringSaved is right as soon as the slot exists. An empty
  // slot has nothing to wait for and reports false at once.
  _isRestoringSaved = slot.GetEquippedItem() != nullptr;
  if (_isRestoringSaved)
    EquipRecordedItem().Detach();
  else
    _initCompleter.TrySet(false);

  Hider.StateChanged.Add(this, [this](bool) { ShowModel(); });
  _activeWatch = slot.IsActive.ValueChanged.Subscribe(this, [this](auto&) { OnActiveSelfChanged(); });
  // The deactivator moves the model to its stow point but doesn't raise ActiveSelfChanged, since
  // the slot's own active state is unchanged.
  Deactivator.StateChanged.Add(this, [this](bool) { Reanchor(); });
}

void Slot::Dispose() {
  for (Subscription* watch : {&_recordWatch, &_activeWatch, &_durabilityWatch}) watch->reset();
  _contentWatches.clear();
  // Only the view that the slot made itself is disposed; an item passed to Equip isn't the slot's
  // to dispose.
  if (_ownItem) _ownItem->Dispose();
  _ownItem = nullptr;
}

Ref<WeaponData> Slot::HeldWeaponData() const { return _data.As<WeaponData>(); }

void Slot::OnRecordChanged() {
  // WriteRecord changes the record too; without this test, each equip would start another.
  if (_skipSlotChangedEvent) return;
  if (_inventorySlot->GetEquippedItem())
    EquipRecordedItem().Detach();
  else
    Equip(nullptr);
}

void Slot::SetActiveSelf(bool active) {
  // Writing to the save reaches OnActiveSelfChanged through _activeWatch. An unsaved state has no
  // such watch, so the change is detected and passed on by hand.
  if (!_unsavedActive)
    _inventorySlot->IsActive = active;
  else if (std::exchange(*_unsavedActive, active) != active)
    OnActiveSelfChanged();
}

void Slot::OnActiveSelfChanged() {
  ActiveSelfChanged.RaiseGuarded();
  Reanchor();
}

// Equips the saved item at least two frames later, when all listeners of the slots have subscribed. If another item is
// equipped meanwhile, that one stays.
Task<> Slot::EquipRecordedItem() {
  const int equip = ++_equipsBegun;
  // Runs on every way out, so that waiters are released even if another item took over. The model
  // may still be loading then.
  Finally ready{[&] { _initCompleter.TrySet(true); }};
  co_await Wait::NextFrame(this);
  while (Facade::Items.Count() == 0 && equip == _equipsBegun) co_await Wait::NextFrame(this);
  co_await Wait::NextFrame(this);
  if (equip != _equipsBegun) co_return;

  // Read only after the waits, so it is the current record; if that has become empty, the slot is
  // emptied.
  InventoryItemEquipment* record = _inventorySlot->GetEquippedItem();
  const Ptr<StoreItemAsInventoryItem> view = record ? Make<StoreItemAsInventoryItem>(record) : nullptr;
  EquipAsync(view, true).Detach();
}

void Slot::Equip(Ptr<IInventoryItem> inventoryItem) { EquipAsync(std::move(inventoryItem), false).Detach(); }

Task<> Slot::EquipAsync(Ptr<IInventoryItem> item, bool isOwnView) {
  const int equip = ++_equipsBegun;
  {
    // The restore ends with the last equip: if number 2 finishes while 3 is under way, the flag
    // stays for 3 to clear. The inner block closes before the event below, so its listeners
    // already see the flag cleared.
    Finally restored{[&] { _isRestoringSaved = _isRestoringSaved && equip != _equipsBegun; }};
    SetItem(item, isOwnView);
    if (equip != _equipsBegun) co_return;  // a listener has equipped something else
    // The old model goes before the new one is loaded, so for a while the slot can have data but
    // no model.
    DestroyModel();
    if (_data && _data->Prefab().IsSet()) {
      const auto model = co_await _data->Prefab().LoadSafe();
      // During the load a later equip may have begun or the slot may have died; spawning now would
      // leave a wrong model.
      if (equip != _equipsBegun || !Alive()) co_return;
      SpawnModel(model->Root());
    }
  }
  WriteRecord();
  // Raised before the event, so that listeners who read the version get the new one.
  _playerEquipment._gearVersion += 1;
  EquippedItemChanged.RaiseGuarded(*this);
}

void Slot::SetItem(Ptr<IInventoryItem> item, bool isOwnView) {
  // Setting the same view again must not dispose it.
  if (_ownItem && _item != item) std::exchange(_ownItem, nullptr)->Dispose();
  if (isOwnView) _ownItem = item.As<StoreItemAsInventoryItem>();
  _item = std::move(item);

  WatchContent();
  const auto durability = _item ? _item->Durability() : nullptr;
  _durabilityWatch = durability ? durability->ValueChanged.Subscribe(this, &Slot::OnDurabilityChanged) : nullptr;

  const auto data = _item ? _item->Data<EquipmentData>() : nullptr;
  // Comes last, when item, watches and data are all new, because listeners may read the slot or
  // equip something else. Swapping two items with the same data raises nothing.
  if (const auto old = std::exchange(_data, data); old.Get() != data.Get()) DataChanged.RaiseGuarded(old, data);
}

void Slot::WriteRecord() {
  _skipSlotChangedEvent = true;
  // The flag is cleared even if a listener of the record throws.
  Finally written{[&] { _skipSlotChangedEvent = false; }};
  _inventorySlot->GetSlotAt(0) = _item ? _item->Guid() : std::string();
}

void Slot::WatchContent() {
  _contentWatches.clear();
  if (!_item) return;
  const Ref<PropertiesContainer> parts[] = {_item->Modifiers(), _item->ExperienceLevel(), _item->AppliedSeals()};
  for (auto part : parts)
    if (part) _contentWatches.push_back(part->Changed.Subscribe(this, &Slot::RaiseContentChanged));
}

void Slot::RaiseContentChanged() {
  _playerEquipment._gearVersion += 1;
  ItemContentChanged.RaiseGuarded(*this);
}

void Slot::OnDurabilityChanged(const ObservablePropertyChangedEventArgs<float>& change) {
  // True only for the change that crosses the mark: for a mark of 0.5, 0.6 to 0.5 counts, but 0.5
  // to 0.4 doesn't, so a message isn't repeated with each further loss.
  auto fellTo = [&](float mark) { return change.NewValue <= mark && change.OldValue > mark; };
  if (!Facade::Popup) return;
  // A loss that passes both marks at once shows only the message for a broken item.
  if (fellTo(EquipmentData::BrokenDurability))
    Facade::Popup->ShowError(LocString("Master", "popup-item-broken", _item->Name()));
  else if (fellTo(EquipmentData::DamagedDurability))
    Facade::Popup->ShowWarning(LocString("Master", "popup-item-damaged", _item->Name()));
}

void Slot::ReduceDurability(float scaler) {
  constexpr float WearRate = 0.5f;
  const auto settings = _data.As<IDurabilitySettings>();
  const auto durability = _item ? _item->Durability() : nullptr;
  if (!settings || !durability || scaler == 0) return;
  const int uses = settings->CalculateDurability(_item);
  // With 100 uses and all other factors 1, a use costs 0.01 * 0.5 = 0.005. An item with 0 uses
  // loses everything at the first wear.
  const float share = uses > 0 ? 1 / float(uses) : Infinity;
  const float loss = scaler * WearScalerOf(*_data) * share * settings->DurabilityLoss() * WearRate;
  *durability = std::max(0.f, durability->Value() - loss);
}
