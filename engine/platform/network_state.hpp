// Whether there is a network, and whether it is metered. A real network never counts as metered.
#pragma once
#include <cstdint>
#include <optional>

#include "engine/platform/platform_settings.hpp"

enum class Reachability : uint8_t { None, CarrierData, LocalNetwork };

class NetworkState {
 public:
  explicit NetworkState(const PlatformSettings& settings);
  Reachability Now() const;  // cheap enough to call once a second
  bool IsMetered() const { return _isMetered; }

  void Pretend(Reachability kind, bool isMetered = false) {
    _pretended = kind;
    _isMetered = isMetered;
  }

 private:
  std::optional<Reachability> _pretended;
  bool _isMetered = false;
};
