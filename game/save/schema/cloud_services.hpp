// How the copies of one save tree, on this device and others, are told apart.
#pragma once
#include "game/core/properties_container.hpp"

struct CloudServices : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<TimeSpan> TotalPlayedTime{this, "TotalPlayedTime"};  // real time
  ObservableProperty<int> ETag{this, "ETag"};  // grows with progress: the copy with the higher one is newer
  ObservableProperty<std::string> SavedByAppVersion{this, "SavedByAppVersion"}, SavedByDevice{this, "SavedByDevice"};
};
