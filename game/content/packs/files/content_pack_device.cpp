/*
 * Translates what the platform host reports into the terms that downloads use. A simulated network
 * takes precedence over the real one, while free space is asked of the host here, with failures
 * turned into Unknown.
 */
#include "game/content/packs/files/content_pack_device.hpp"

#include "engine/core/log.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/content/packs/files/content_pack_simulation.hpp"
#include "game/services/facade.hpp"

ContentPackNetworkKind ContentPackNetwork::KindOf(Reachability reachability, bool metered) {
  switch (reachability) {
    case Reachability::CarrierData: return ContentPackNetworkKind::Cellular;
    case Reachability::LocalNetwork: return metered ? ContentPackNetworkKind::Metered : ContentPackNetworkKind::Wifi;
    case Reachability::None: break;
  }
  return ContentPackNetworkKind::None;
}

ContentPackNetworkKind ContentPackNetwork::Current() {
  if (ContentPackSimulation::Network) return *ContentPackSimulation::Network;
  const PlatformHost& host = *Facade::Host;
  // An iPhone counts as metered whatever the host says, so on a local network it yields Metered
  // and never Wifi. On carrier data the flag has no effect.
  const bool metered = host.Device.Kind == PlatformKind::IPhone || host.Network.IsMetered();
  return KindOf(host.Network.Now(), metered);
}

int64_t ContentPackDiskSpace::FreeBytes(const std::filesystem::path& path) {
  if (Facade::Host->Device.Kind == PlatformKind::IPhone) return Unknown;  // the system makes room when a file needs it
  try {
    const int64_t bytes = Facade::Host->Device.FreeBytes(path);
    // Negative answers become the one value that callers compare with.
    return bytes < 0 ? Unknown : bytes;
  } catch (const std::exception& error) {
    Log::Warning("ContentPackDiskSpace: free space of {} unknown: {}", path.string(), error.what());
    return Unknown;
  }
}
