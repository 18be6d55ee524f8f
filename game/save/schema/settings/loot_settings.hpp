// How dropped loot is shown, and which of it is hidden.
#pragma once
#include "game/core/items_container.hpp"

struct LootLabels : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> Enabled{this, "Enabled", true};
  ObservableProperty<float> Scale{this, "Scale", 1}, BackgroundOpacity{this, "BackgroundOpacity", 0.78f};
  ObservableProperty<bool> Lines{this, "Lines"};  // from each label to the thing that it names
};

struct Filter : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> Enabled{this, "Enabled", true};  // such items glow, and are offered to the hero
};
using Filters = AutoExpandItemsContainer<Filter>;

struct LootFilterCategory : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  Filters StarFilters{this, "StarFilters"};      // keyed by the number of stars
  Filters RarityFilters{this, "RarityFilters"};  // keyed by the Guid of an ItemStyle
};
using LootFilters = AutoExpandItemsContainer<LootFilterCategory>;  // keyed by the Guid of an item category
