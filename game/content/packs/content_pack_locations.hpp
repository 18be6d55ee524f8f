// Which downloaded files stand behind an asset.
#pragma once
#include <optional>
#include <string>
#include <vector>

namespace ContentPackLocations {
inline constexpr std::string_view FileName = "content-pack-files.json";  // the packer writes it, beside the manifest

// Empty for what is installed with the game; none if there is no such asset.
std::optional<std::vector<std::string>> BundlesOf(const std::string& key);
}  // namespace ContentPackLocations
