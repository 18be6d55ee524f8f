/*
 * Answers with the pretended network if there is one, and otherwise searches the system's
 * interfaces at each call for one that leads out.
 */
#include "engine/platform/network_state.hpp"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

namespace {
const Setting<std::string> Network{"network", "real", "the network that the game is told of",
                                   "real|none|carrier|metered|local"};
}

// "real" matches none of these cases, so nothing is pretended and Now asks the system.
NetworkState::NetworkState(const PlatformSettings& settings) {
  std::string network = settings[Network];
  if (network == "none") Pretend(Reachability::None);
  if (network == "carrier") Pretend(Reachability::CarrierData, true);
  if (network == "metered") Pretend(Reachability::LocalNetwork, true);
  if (network == "local") Pretend(Reachability::LocalNetwork);
}

Reachability NetworkState::Now() const {
  if (_pretended) return *_pretended;
  ifaddrs* all = nullptr;
  if (getifaddrs(&all)) return Reachability::None;
  // An interface without an address has a null ifa_addr, hence the test before its family is read.
  // Loopback runs even without a network and doesn't count.
  auto leadsOut = [](const ifaddrs* i) {
    return i->ifa_addr && (i->ifa_addr->sa_family == AF_INET || i->ifa_addr->sa_family == AF_INET6) &&
           (i->ifa_flags & IFF_RUNNING) && !(i->ifa_flags & IFF_LOOPBACK);
  };
  const ifaddrs* found = all;
  while (found && !leadsOut(found)) found = found->ifa_next;
  freeifaddrs(all);
  return found ? Reachability::LocalNetwork : Reachability::None;
}
