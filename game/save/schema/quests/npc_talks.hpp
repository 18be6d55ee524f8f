// How far the hero has come in each conversation.
#pragma once
#include "game/core/items_container.hpp"

struct NpcTalk : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Progress{this, "Progress"};  // lines heard; counted anew if the conversation starts over
  // The same for people who start over each time the game starts.
  ObservableProperty<int> RuntimeProgress{this, "RuntimeProgress", 0, SkipStorageAll};
};

// The key is the Guid of the person, or of the dungeon that the talk is about. Often the name of the conversation
// follows it: "…-completed".
using NpcTalks = AutoExpandItemsContainer<NpcTalk>;
