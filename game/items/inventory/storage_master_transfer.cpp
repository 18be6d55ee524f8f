#include "game/items/inventory/storage_master_transfer.hpp"

#include <algorithm>

#include "game/save/schema/storage.hpp"

namespace {
constexpr int MostNotes = 500;

CharacterStorage* HeroOf(const EquipmentCollection& bag) {
  return As<Inventory>(bag.Parent()) ? As<CharacterStorage>(bag.Parent()->Parent()) : nullptr;
}

// Notes which hero has taken the item, for merging with copies of the storage from other devices. When there are too
// many notes, the hero's are cleared, and older copies are no longer merged.
void NoteOwner(const EquipmentCollection& from, const EquipmentCollection& to, std::string_view item) {
  if (auto* giver = HeroOf(from)) giver->TakenFromStorage.Remove(item);
  auto* taker = HeroOf(to);
  auto* shared = As<StorageMaster>(from.Parent()) ? As<SharedStorage>(from.Parent()->Parent()) : nullptr;
  if (!taker || !shared) return;
  if (taker->TakenFromStorage.Count() >= MostNotes) {
    taker->TakenFromStorage.ClearItems();
    shared->StorageNotes = Guid::New();
  }
  taker->TakenFromStorage[item] = true;
}
}  // namespace

void StorageMasterTransfer::Move(std::span<const Ptr<InventoryItemEquipment>> items, EquipmentCollection& from,
                                 EquipmentCollection& to, std::optional<Heroes> heroes) {
  auto* storage = As<StorageMaster>(from.Parent());
  if (!storage) storage = As<StorageMaster>(to.Parent());
  if (storage && heroes) AdoptHeroLocksOfStoredItems(*storage, *heroes);

  LockedItems *fromLocks = LocksOf(&from), *toLocks = LocksOf(&to);
  for (auto& item : items) {
    const std::string_view key = item->Key();
    const bool locked = IsLocked(fromLocks, key) || IsLocked(toLocks, key);
    from.Remove(key);
    if (fromLocks) SetLocked(*fromLocks, key, false);
    if (!to.Find(key)) to.Add(item);
    NoteOwner(from, to, key);
    if (toLocks) SetLocked(*toLocks, key, locked);
  }
}

void StorageMasterTransfer::AdoptHeroLocksOfStoredItems(StorageMaster& storage, Heroes heroes) {
  for (auto& item : storage.Equipment.Items()) {
    auto locksIt = [&](const Inventory* hero) { return IsLocked(&hero->LockedItems, item.Key()); };
    if (!IsLocked(&storage.LockedItems, item.Key()) && std::ranges::any_of(heroes, locksIt))
      SetLocked(storage.LockedItems, item.Key(), true);
  }
  DropLocksOfItemsTheHeroDoesNotHold(heroes);
}

void StorageMasterTransfer::DropLocksOfItemsTheHeroDoesNotHold(Heroes heroes) {
  for (Inventory* hero : heroes)
    for (auto& lock : hero->LockedItems.Items())
      if (!Holds(*hero, lock.Key())) hero->LockedItems.Remove(lock);
}

LockedItems* StorageMasterTransfer::LocksOf(const PropertiesContainer* collection) {
  PropertiesContainer* owner = collection ? collection->Parent() : nullptr;
  if (auto* inventory = As<Inventory>(owner)) return &inventory->LockedItems;
  if (auto* storage = As<StorageMaster>(owner)) return &storage->LockedItems;
  return nullptr;
}

bool StorageMasterTransfer::IsLocked(const LockedItems* locks, std::string_view key) {
  const auto* lock = locks ? locks->TryGetItem(key) : nullptr;
  return lock && lock->Value();
}

// The entry is added with its value, so that listeners who are notified of the new entry read true.
void StorageMasterTransfer::SetLocked(LockedItems& locks, std::string_view key, bool locked) {
  locks.Remove(key);
  if (locked) locks.Add(Make<ObservableProperty<bool>>(key, true));
}

bool StorageMasterTransfer::Holds(const Inventory& hero, std::string_view key) {
  return hero.Equipment.Find(key) || hero.Stackables.Find(key) || hero.Other.Find(key);
}
