// Haptics. No call throws.
#pragma once
#include <cstdint>
#include <optional>

#include "engine/core/ref.hpp"

class VibrationClient;
struct Settings;

enum class HapticStrength : uint8_t { Light, Medium, Heavy };

class IVibrationProvider : public Entity {
 public:
  virtual void Vibrate(int milliseconds) = 0;
  virtual void Impact(HapticStrength strength) = 0;
};

// Does nothing if there is no motor, and nothing more once a call has failed.
class AndroidVibrationProvider : public IVibrationProvider {
 public:
  AndroidVibrationProvider(Ref<VibrationClient> vibrator, int sdkVersion)
      : _vibrator(vibrator), _sdkVersion(sdkVersion) {}
  void Vibrate(int milliseconds) override;
  void Impact(HapticStrength strength) override;

 private:
  template <class F> void Use(F vibrate);
  void OneShot(int milliseconds, int amplitude);

  Ref<VibrationClient> _vibrator;
  int _sdkVersion;
  std::optional<bool> _works;  // whether the device can vibrate; empty until the first use
};

// Passes calls on while vibration is switched on in the settings.
class SettingsVibrationProvider : public IVibrationProvider {
 public:
  SettingsVibrationProvider(Ref<IVibrationProvider> provider, Ref<Settings> settings)
      : _provider(provider), _settings(settings) {}
  void Vibrate(int milliseconds) override;
  void Impact(HapticStrength strength) override;

 private:
  Ref<IVibrationProvider> _provider;
  Ref<Settings> _settings;
};
