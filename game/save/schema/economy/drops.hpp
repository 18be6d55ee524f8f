// Which one-time items have dropped, and how many rolls in a row gave nothing of a rarity.
#pragma once
#include "game/save/schema/world/object_states.hpp"

struct DropRarityCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> NoDropRollsCount{this, "NoDropRollsCount"};  // in a row
};
using DropSettingsCache = AutoExpandItemsContainer<DropRarityCache>;  // by the Guid of a rarity
using DropSystemCache = AutoExpandItemsContainer<DropSettingsCache>;  // by the Guid of a drop table

// A set of items that drop once each: by the place where it was given, the Guid of the item.
struct DropSetState : ObjectStates<Guid> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<int> ChestsSinceDrop{this, "ChestsSinceDrop"}, KillsSinceDrop{this, "KillsSinceDrop"};

  bool IsTaken(const Guid& itemGuid) const;
  bool HasTaken(std::string_view placeKey) const;
};
using DropSets = AutoExpandItemsContainer<DropSetState>;
