// Frees unused assets and lowers the limits of texture streaming when the system is short of memory. A low or medium
// Application::MemoryLevelChanged restores these limits, but only tests raise it.
#pragma once
#include "engine/core/application.hpp"

class LowMemoryObserver : public Entity {
 public:
  static constexpr float DefaultTextureStreamingBudget = 120, MinimumTextureStreamingBudget = 50;  // megabytes
  static constexpr float DefaultTextureStreamingRenderersPerFrame = 10, MinimumTextureStreamingRenderersPerFrame = 2;

  explicit LowMemoryObserver(const Entity* whole);

 private:
  Task<> LowMemoryDetected();
  void MemoryUsageChanged(MemoryLevel level);

  double _lastLowMemoryAt;
  int _lowMemoryDetectedCount = 0;
};
