// The hero's part in the achievements.
#pragma once
#include "game/core/items_container.hpp"

struct Achievement : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Steps{this, "Steps"};  // never fewer than before
};
using Achievements = AutoExpandItemsContainer<Achievement>;  // by the id that the store knows it by
