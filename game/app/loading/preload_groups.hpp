// Loads ahead what the content has put under a key or label.
#pragma once
#include <string>

#include "engine/assets/assets.hpp"
#include "game/ui/kit/assets/addressed_assets_preloader.hpp"

// A group that doesn't exist is no error: small content needs none.
inline Task<> PreloadGroup(std::string key) {
  if (Assets::Find(key)) co_await AddressedAssetsPreloader::PreloadAllAsync(key);
}
