// Loads ahead what the content has put under a key or label.
#pragma once
#include <string>

#include "engine/assets/assets.hpp"
#include "game/ui/kit/assets/addressed_assets_preloader.hpp"

// Worth a label is what would be painted or read in the middle of a fight. A group without any is no error.
inline Task<> PreloadGroup(std::string key) {
  if (Assets::Find(key)) co_await AddressedAssetsPreloader::PreloadAllAsync(key);
}
