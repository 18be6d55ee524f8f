// Moves equipment between a hero and the shared storage, so that each lock goes with its item.
#pragma once
#include <optional>
#include <span>
#include <string_view>

#include "game/save/schema/items/inventory.hpp"

namespace StorageMasterTransfer {
using Heroes = std::span<Inventory* const>;

// With `heroes`, stray locks are repaired first. The caller has to wrap it in SaveDeal (services/save_deal.hpp).
void Move(std::span<const Ptr<InventoryItemEquipment>> items, EquipmentCollection& from, EquipmentCollection& to,
          std::optional<Heroes> heroes = {});

void AdoptHeroLocksOfStoredItems(StorageMaster& storage, Heroes heroes);
void DropLocksOfItemsTheHeroDoesNotHold(Heroes heroes);

LockedItems* LocksOf(const PropertiesContainer* collection);  // of the inventory or storage that it belongs to
bool IsLocked(const LockedItems* locks, std::string_view key);
void SetLocked(LockedItems& locks, std::string_view key, bool locked);  // only locked items have an entry
bool Holds(const Inventory& hero, std::string_view key);
}  // namespace StorageMasterTransfer
