// Warms content in the background: it is loaded once and let go again.
#pragma once
#include <string>
#include <vector>

#include "engine/core/task.hpp"

// What fails is logged, and the task ends well all the same.
namespace AddressedAssetsPreloader {
Task<> PreloadAsync(std::string key);
Task<> PreloadAllAsync(std::string label);

// These end at once: content packs bring what isn't on the device.
Task<> DownloadDependenciesAsync(std::string labelToLoad);
Task<> DownloadDependenciesAsync(std::vector<std::string> labelsToLoad);
}  // namespace AddressedAssetsPreloader
