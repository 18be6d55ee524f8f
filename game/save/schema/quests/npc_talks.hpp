// How far the hero has come in each conversation.
#pragma once
#include "game/core/items_container.hpp"

struct NpcTalk : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Progress{this, "Progress"};                                   // steps heard
  ObservableProperty<int> RuntimeProgress{this, "RuntimeProgress", 0, SkipStorageAll};  // the next line of small talk
};

// By the Guid of the person, which names his main conversation, or by that and the name of another: "…-completed".
using NpcTalks = AutoExpandItemsContainer<NpcTalk>;
