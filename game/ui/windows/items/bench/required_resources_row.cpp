/*
 * Builds a cell for each required resource and checks the hero's inventory against the same list.
 * Before Show, or with an empty list, the check succeeds.
 */
#include "game/ui/windows/items/bench/required_resources_row.hpp"

#include "engine/scene/clone.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/views/required_resource_as_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"

REGISTER_TYPE(RequiredResourcesRow);

void RequiredResourcesRow::Show(std::vector<ResourceCount> required) {
  // Empties the member before the old cells are destroyed, so that _cells holds none of them.
  for (auto cell : std::exchange(_cells, {})) cell->Object().DestroyNow();
  _required = std::move(required);
  for (auto& each : _required) {
    auto& cell = Clone(*_cellTemplate, Place::Under(Tf()));
    cell.Object().SetActive(true);
    cell.Present(Make<UIInventoryItemAdapter>(Make<RequiredResourceAsInventoryItem>(each)));
    _cells.push_back(&cell);
  }
}

bool RequiredResourcesRow::CheckOrShake() {
  const Inventory& inventory = Facade::Storage->CurrentCharacterStorage().Inventory;
  bool hasAll = true;
  // Cells and requirements share an index. The loop doesn't stop at the first shortage: if two of
  // three resources are lacking, both cells shake.
  for (size_t i = 0; i < _required.size(); ++i) {
    if (InventoryExtensions::HasItem(inventory, *_required[i].Resource, _required[i].Count)) continue;
    _cells[i]->Shake();
    hasAll = false;
  }
  return hasAll;
}
