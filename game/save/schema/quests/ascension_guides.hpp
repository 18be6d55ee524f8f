// How far the hero has come in preparing for an ascension.
#pragma once
#include "game/core/items_container.hpp"

struct AscensionGuideQuest : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Step{this, "Step"};                 // a GuideStep of the ascension guides
  ObservableProperty<DateTime> WaitUntil{this, "WaitUntil"};  // the guide gives no hint before
};
using AscensionGuideQuests = AutoExpandItemsContainer<AscensionGuideQuest>;  // by the number of the ascension
