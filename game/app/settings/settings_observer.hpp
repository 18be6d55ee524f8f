// Applies the player's settings to the engine whenever they change, so other code only has to write the setting. Soft
// shadows are the exception: they are changed by ShaderWarmup::ChangeSoftShadowsAsync.
#pragma once
#include "game/app/settings/low_memory_observer.hpp"
#include "game/app/settings/resolution_observer.hpp"
#include "game/save/schema/settings/graphics_settings.hpp"

// Loading the shared save changes the settings too, so the stored values are applied in the same way.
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
