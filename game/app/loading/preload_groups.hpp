// Loads ahead what the content has put under a key or label.
#pragma once
#include <string>

#include "engine/assets/assets.hpp"
#include "game/ui/kit/assets/addressed_assets_preloader.hpp"

// Content that is small enough needs no such group.
inline Task<> PreloadGroup(std::string key) {
  if (Assets::Find(key)) co_await AddressedAssetsPreloader::PreloadAllAsync(key);
}
