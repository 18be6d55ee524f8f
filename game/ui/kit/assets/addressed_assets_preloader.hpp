// Preloads content: loads it and releases it again.
#pragma once
#include <string>
#include <vector>

#include "engine/core/task.hpp"

// Errors are logged, and the tasks still succeed.
namespace AddressedAssetsPreloader {
Task<> PreloadAsync(std::string key);
Task<> PreloadAllAsync(std::string label);

// These do nothing: content packs download what isn't on the device.
Task<> DownloadDependenciesAsync(std::string labelToLoad);
Task<> DownloadDependenciesAsync(std::vector<std::string> labelsToLoad);
}  // namespace AddressedAssetsPreloader
