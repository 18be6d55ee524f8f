// Keeps the resolution at the fraction of the native one that the player has chosen.
#pragma once
#include "engine/core/task.hpp"
#include "engine/math/vector.hpp"

struct PlatformHost;
struct Settings;

class ResolutionObserver : public Entity {
 public:
  ResolutionObserver(const Entity* whole, Settings& settings, PlatformHost& host);

  Task<> UpdateResolution();  // takes effect a second after the last of several calls

 private:
  Task<> SetUpResolution();
  Task<> WatchNativeScreenSize();  // phones fold, turn and share their screens
  Vec2Int NativeScreenSize() const;

  Ref<Settings> _settings;
  PlatformHost& _host;
  double _resolutionUpdateDelay = 0;
};
