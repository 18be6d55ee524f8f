// Loads in advance all assets that the content lists under a key or label.
#pragma once
#include <string>

#include "engine/assets/assets.hpp"
#include "game/ui/kit/assets/addressed_assets_preloader.hpp"

// For assets that would otherwise be generated or read in the middle of a fight. Does nothing if no asset has the key
// or label.
inline Task<> PreloadGroup(std::string key) {
  if (Assets::Find(key)) co_await AddressedAssetsPreloader::PreloadAllAsync(key);
}
