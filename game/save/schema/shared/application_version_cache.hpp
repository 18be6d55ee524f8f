// Notes that something was done in the installed version of the game. After an update it counts as not done.
#pragma once
#include "game/core/items_container.hpp"

struct ApplicationVersionCache : AutoExpandItemsContainer<ObservableProperty<bool>> {
  ApplicationVersionCache(PropertiesContainer* parent, MemberKey key)
      : AutoExpandItemsContainer(parent, key, SkipStorageCloud) {}  // not synced: each device does it itself

  ObservableProperty<bool>& VersionCached();
  bool IsNewAppVersion() { return !VersionCached(); }
  void SetCached();  // also forgets earlier versions
};
