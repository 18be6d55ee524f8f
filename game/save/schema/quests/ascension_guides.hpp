// How far the hero has come in preparing for an ascension.
#pragma once
#include "game/core/items_container.hpp"

struct AscensionGuideQuest : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Step{this, "Step"};                 // a GuideStep of the ascension guides
  ObservableProperty<DateTime> WaitUntil{this, "WaitUntil"};  // when the guide's last hint runs out
};
using AscensionGuideQuests = AutoExpandItemsContainer<AscensionGuideQuest>;  // keyed by the number of the ascension
