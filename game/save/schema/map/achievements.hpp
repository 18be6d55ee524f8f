// The hero's own progress in the achievements for gold and for crafted sets.
#pragma once
#include "game/core/items_container.hpp"

struct Achievement : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Steps{this, "Steps"};  // never decreases
};
using Achievements = AutoExpandItemsContainer<Achievement>;  // keyed by the achievement's id in the store
