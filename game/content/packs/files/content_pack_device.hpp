// The network and the free space of the device, for downloads.
#pragma once
#include <filesystem>

#include "engine/platform/files.hpp"
#include "engine/platform/network_state.hpp"
#include "game/content/content_pack_status.hpp"

namespace ContentPackNetwork {
ContentPackNetworkKind Current();
ContentPackNetworkKind KindOf(Reachability reachability, bool metered);
}  // namespace ContentPackNetwork

namespace ContentPackDiskSpace {
inline constexpr int64_t Unknown = Files::UnknownSpace;  // counts as enough
int64_t FreeBytes(const std::filesystem::path& path);
}  // namespace ContentPackDiskSpace
