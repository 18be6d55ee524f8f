// What was done once in the installed version of the game, and is to be done again after an update.
#pragma once
#include "game/core/items_container.hpp"

struct ApplicationVersionCache : AutoExpandItemsContainer<ObservableProperty<bool>> {
  ApplicationVersionCache(PropertiesContainer* parent, MemberKey key)
      : AutoExpandItemsContainer(parent, key, SkipStorageCloud) {}  // other devices have to do it themselves

  ObservableProperty<bool>& VersionCached();
  bool IsNewAppVersion() { return !VersionCached(); }
  void SetCached();  // forgets earlier versions
};
