// How dropped loot is shown and which of it the hero picks up.
#pragma once
#include "game/core/items_container.hpp"

struct LootLabels : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> Enabled{this, "Enabled", true};
  ObservableProperty<float> Scale{this, "Scale", 1}, BackgroundOpacity{this, "BackgroundOpacity", 0.78f};
  ObservableProperty<bool> Lines{this, "Lines"};  // from each label to its item
};

struct Filter : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> Enabled{this, "Enabled", true};  // such items are picked up
};
using Filters = AutoExpandItemsContainer<Filter>;

struct LootFilterCategory : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  Filters StarFilters{this, "StarFilters"};      // by the number of stars
  Filters RarityFilters{this, "RarityFilters"};  // by the Guid of the rarity
};
using LootFilters = AutoExpandItemsContainer<LootFilterCategory>;  // by the Guid of an item category
