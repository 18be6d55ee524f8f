// Which one-time items have dropped, and how many batches of loot in a row had nothing of a tier.
#pragma once
#include "game/save/schema/world/object_states.hpp"

struct DropRarityCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> NoDropRollsCount{this, "NoDropRollsCount"};  // in a row
};
using DropSettingsCache = AutoExpandItemsContainer<DropRarityCache>;  // keyed by the Guid of an ItemStyle
using DropSystemCache = AutoExpandItemsContainer<DropSettingsCache>;  // keyed by the Guid of a DropSetting

// A set of items that drop once each. The key is the place that gave an item, or random for a chance drop. The value is
// the item's Guid.
struct DropSetState : ObjectStates<Guid> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<int> ChestsSinceDrop{this, "ChestsSinceDrop"}, KillsSinceDrop{this, "KillsSinceDrop"};

  bool IsTaken(const Guid& itemGuid) const;
  bool HasTaken(std::string_view placeKey) const;
};
using DropSets = AutoExpandItemsContainer<DropSetState>;
