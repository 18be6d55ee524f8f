// A recipe. The more copies of it the hero has, the less it takes to make its result.
#pragma once
#include <vector>

#include "game/items/definitions/stackable_item.hpp"
#include "game/items/reward.hpp"

class CraftingSchemaData : public StackableItem {
 public:
  const Ptr<ItemData>& Result() const { return _result; }

  // `item` is the stack of this schema.
  static float GetRequiredResourcesScaler(const IInventoryItem& item);
  std::vector<ResourceCount> GetRequiredResources(const IInventoryItem& item) const;  // rounded up

  std::optional<LocString> ComposeName(const IInventoryItem& item) const override;
  StatLines GetSources() const override;
  void Describe(Fields& f) override;

 private:
  Ptr<ItemData> _result;
  std::vector<ResourceCount> _requiredResources;  // with one copy
};
