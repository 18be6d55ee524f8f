// Turns the player's settings into the state of the engine: code only writes the setting.
#pragma once
#include "game/app/settings/low_memory_observer.hpp"
#include "game/app/settings/resolution_observer.hpp"
#include "game/save/schema/settings/graphics_settings.hpp"

// Loading the shared save changes the settings like anybody else, so stored ones take effect then.
class SettingsObserver : public Entity {
 public:
  SettingsObserver(Settings& settings, PlatformHost& host);

 private:
  void UpdateFps();
  void UpdateMipmapLimit();
  void UpdateRenderScale();
  void UpdateLocale();
  void ReportLanguage();

  Task<> SetVolume();
  Task<> SetUpRenderScale();
  Task<> SetUpShadows();
  Task<> UpdateShadowsQuality(ShadowsQuality shadows);
  Task<> ApplyAutoPreset();

  Ref<Settings> _settings;
  PlatformHost& _host;
  LowMemoryObserver _memory{this};
  ResolutionObserver _resolution;
};
