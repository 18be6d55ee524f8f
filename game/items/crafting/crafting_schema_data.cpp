#include "game/items/crafting/crafting_schema_data.hpp"

#include <cmath>

#include "game/core/collection_extensions.hpp"
#include "game/items/views/i_inventory_item.hpp"

REGISTER_TYPE(CraftingSchemaData);

float CraftingSchemaData::GetRequiredResourcesScaler(const IInventoryItem& item) {
  static constexpr float ByCopies[] = {1, 0.95f, 0.9f, 0.8f};
  const int copies = item.Count() ? item.Count()->Value() : 1;
  return GetItemClampedOrDefault(ByCopies, copies - 1);
}

std::vector<ResourceCount> CraftingSchemaData::GetRequiredResources(const IInventoryItem& item) const {
  const float scaler = GetRequiredResourcesScaler(item);
  std::vector<ResourceCount> required = _requiredResources;
  for (auto& each : required) each.Count = int(std::ceil(scaler * float(each.Count)));
  return required;
}

std::optional<LocString> CraftingSchemaData::ComposeName(const IInventoryItem& item) const {
  return MasterText("Val2", item.Name(), _result->Name());
}

StatLines CraftingSchemaData::GetSources() const {
  return {MasterText("Chests"), MasterText("Dungeons"), MasterText("Merchants")};
}

void CraftingSchemaData::Describe(Fields& f) {
  StackableItem::Describe(f);
  f("result", _result, Fill::Required);
  f("requiredResources", _requiredResources);
}
