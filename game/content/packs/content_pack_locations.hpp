// Finds the files of packs that an asset needs, whether or not they are on the device.
#pragma once
#include <optional>
#include <string>
#include <vector>

namespace ContentPackLocations {
inline constexpr std::string_view FileName = "content-pack-files.json";  // the packer writes it next to the manifest

// Empty for an asset that needs no pack; nullopt if there is no such asset.
std::optional<std::vector<std::string>> BundlesOf(const std::string& key);
}  // namespace ContentPackLocations
