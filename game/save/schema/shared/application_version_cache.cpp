/*
 * Keeps one flag per game version, under a key made from the version: "1.4.2" becomes "1_4_2".
 */
#include "game/save/schema/shared/application_version_cache.hpp"

#include <algorithm>

#include "engine/core/application.hpp"

ObservableProperty<bool>& ApplicationVersionCache::VersionCached() {
  std::string key = Application::Version;
  std::ranges::replace(key, '.', '_');
  return (*this)[key];
}

void ApplicationVersionCache::SetCached() {
  // Clearing has to come first, or it would remove the new flag too.
  ClearItems();
  VersionCached() = true;
}
